/*
 * Signs in and out through the visible screens; openSignIn leads from the “Profile” tab to the
 * step where signInWithPassword starts, and logOut ends where openSignIn can begin again.
 */
import type { Page } from '@playwright/test';
import { expect, getButton, getField } from './test';

export async function openSignIn(page: Page) {
  await page.getByRole('tab', { name: 'Profile' }).click();
  await page.getByText('Log in to your account').click();
}

/** Signs in by username or email address. The first step of the sign-in must already be open. */
export async function signInWithPassword(page: Page, name: string) {
  await getButton(page, 'Continue with email').click();
  const nameField = getField(page, 'Username or email');
  await nameField.fill(name);
  await page.keyboard.press('Enter');
  // Typed into whatever has the focus, so Enter must have moved it to the password first.
  await page.keyboard.type('practice-1');
  await page.keyboard.press('Enter');
  await expect(nameField).toBeHidden();
}

export async function logOut(page: Page) {
  await page.getByRole('tab', { name: 'Profile' }).click();
  await getButton(page, 'More actions').click();
  await page.getByText('Logout').click();
  await expect(page.getByText('Log in to your account')).toBeVisible();
}
