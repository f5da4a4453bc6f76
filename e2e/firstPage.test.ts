// The one address serves both the app and the server that it talks to.
import { expect, test } from './test.ts';

test('the app loads, and the server answers it', async ({ page }) => {
  await page.goto('/');
  await expect(page.locator('#root')).not.toBeEmpty();

  const answer = await page.evaluate(async () => {
    const response = await fetch('/api/public/status', { method: 'POST', body: '{}' });
    return (await response.json()) as unknown;
  });
  expect(answer).toMatchObject({ statusCode: '10000', data: { name: 'Kestova' } });
});
