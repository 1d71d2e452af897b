import { buildConfig } from '@/core';

const page = (path: string) => buildConfig.webHost + path;

/** Pages of the service's web site that the sign-in leads to. */
export const urlForgotPassword = page('/user/password');
export const termsLink = page('/legal/terms');
export const privacyLink = page('/legal/privacy');
export const requiredPrivacyLink = page('/consent/required');
export const optionalPrivacyLink = page('/consent/optional');
