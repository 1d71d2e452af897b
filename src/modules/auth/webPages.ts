import { buildTimeConfig } from '@/core';

const page = (path: string) => buildTimeConfig.webHost + path;

/** Pages of the website that the sign-in screens link to. */
export const urlForgotPassword = page('/user/password');
export const termsLink = page('/legal/terms');
export const privacyLink = page('/legal/privacy');
export const requiredPrivacyLink = page('/consent/required');
export const optionalPrivacyLink = page('/consent/optional');
