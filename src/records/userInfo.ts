/** A user, as returned by the service. */
export interface ApiUser {
  id: number;
  name: string;
  image?: string | null;
  avatar_url?: string | null;
  cover_url?: string | null;
  is_following?: boolean;
  first_name?: string | null;
  /**
   * Passed on as it is, so readers of `dateCreated` must handle both types.
   */
  date_created?: number | string;
  followers_count?: number;
  following_count?: number;
  set_count?: number;
  ebook_count?: number;
}

/**
 * Converts the field names of the service to those of the app. Values aren't changed or given
 * defaults, so a field that the service omits stays undefined. Without a user, the result is null.
 */
export const processUserInfo = (user: ApiUser | null | undefined) =>
  user
    ? {
        userId: user.id,
        userName: user.name,
        avatarUrl: user.avatar_url,
        coverUrl: user.cover_url,
        isFollowing: user.is_following,
        firstName: user.first_name,
        dateCreated: user.date_created,
        followersCount: user.followers_count,
        followingsCount: user.following_count,
        setsCount: user.set_count,
        ebooksCount: user.ebook_count,
      }
    : null;

/**
 * Derived from the function, so a field added there appears here too.
 */
export type UserProfileInfo = NonNullable<ReturnType<typeof processUserInfo>>;
