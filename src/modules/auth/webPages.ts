import { buildTimeConfig } from '@/core';

const getPageUrl = (path: string) => buildTimeConfig.webHost + path;

/** Pages of the website that the sign-in screens link to. */
export const urlForgotPassword = getPageUrl('/user/password');
export const termsLink = getPageUrl('/legal/terms');
export const privacyLink = getPageUrl('/legal/privacy');
export const requiredPrivacyLink = getPageUrl('/consent/required');
export const optionalPrivacyLink = getPageUrl('/consent/optional');
