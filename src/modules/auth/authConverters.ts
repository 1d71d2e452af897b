import { decodeJWS } from '@/core';
import type { AuthResponse, RecaptchaReply } from './authTypes';

/** In ms. A token that names no end never expires. */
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

/** Codes of the service mark the e-mail field; its sentences are shown as they are. */
export function convertAuthError(value: unknown): string | null {
  if (value === null || value === undefined || value === '') return null;
  if (typeof value !== 'string') return 'login';
  return ['1', '51', '0', '12'].includes(value) ? 'email' : value;
}

export const convertRecaptchaData = ({ domain, is_required, public_key }: RecaptchaReply) => ({
  domain,
  isRequired: is_required,
  publicKey: public_key,
});
