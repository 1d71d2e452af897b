import { watchPerson } from '@/store';

/** Whoever a call is for. */
export interface Caller {
  isThere: () => boolean;
  /** For the next sending. Throws when nothing may go out for them any more. */
  getToken: () => string | null;
}

/**
 * Makes a call for the person who is there now: each sending carries their own token, or doesn't happen. Once they have
 * left, the call never ends. So nobody goes on with it, and the next person isn't told how it went.
 */
export function serveCaller<Reply>(readToken: () => string | null, call: (caller: Caller) => Promise<Reply>) {
  const isThere = watchPerson();
  const wasSignedIn = !!readToken();
  function getToken() {
    const token = readToken();
    // A guest who has signed in is the same person. Whose session has ended isn't a guest.
    if (!isThere() || (wasSignedIn && !token)) throw new Error('Not authorized.');
    return token;
  }
  return new Promise<Reply>((resolve, reject) => {
    call({ isThere, getToken }).then(
      (reply) => isThere() && resolve(reply),
      (error: Error) => isThere() && reject(error),
    );
  });
}

/**
 * For what must still reach the service when its person signs out: the call goes on with the token that they had last,
 * and is answered. Whoever makes it sees to it that nobody else is told.
 */
export function serveLeaver<Reply>(readToken: () => string | null, call: (caller: Caller) => Promise<Reply>) {
  const isThere = watchPerson();
  let token = readToken();
  return call({ isThere, getToken: () => (token = isThere() ? readToken() : token) });
}
