import { decodeJWS } from '@/core';
import type { AuthResponse, RecaptchaReply } from './authTypes';

/** Returns the time in ms when a token expires, or NaN if it never does. */
export const extractExpirationDate = (token?: string | null) =>
  token ? parseInt(String(decodeJWS(token).exp), 10) * 1000 : null;

export const convertAuthData = (reply: AuthResponse) => ({
  isActive: reply.is_active,
  trackingId: reply.tracking_id,
  token: reply.token,
  tokenExpiresAt: extractExpirationDate(reply.token),
  refreshToken: reply.refresh_token,
  user: { avatar: reply.avatar, email: reply.email, id: reply.user_id, name: reply.username },
});

/** Replaces the service's error codes with "email", the name of the field to mark. Returns messages unchanged. */
export function convertAuthError(error: unknown): string | null {
  if (error === null || error === undefined || error === '') return null;
  if (typeof error !== 'string') return 'login';
  return ['1', '51', '0', '12'].includes(error) ? 'email' : error;
}

export const convertRecaptchaData = ({ domain, is_required, public_key }: RecaptchaReply) => ({
  domain,
  isRequired: is_required,
  publicKey: public_key,
});
