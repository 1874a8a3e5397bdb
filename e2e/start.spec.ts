import { expect, test } from './fixture.ts';

test('the app opens its home tab', async ({ page }) => {
  await page.goto('/');
  await expect(page).toHaveURL(/\/tabs\/menu$/);
  await expect(page.getByRole('searchbox')).toBeVisible();
});
