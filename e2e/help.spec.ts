/*
 * Follows a visitor through the help centre's search and through the legal texts and the version,
 * the latter with the servers' addresses cut off. The search test keeps one page throughout, so
 * each count of questions depends on the topic and the words chosen before it.
 */
import { expect, test } from './fixture.ts';
import { button, buttonWith } from './screen.ts';

test('a visitor searches the help centre and reads an answer', async ({ page }) => {
  const search = page.getByRole('searchbox', { name: 'Procure sua dúvida' });
  const questions = page.locator('vendaro-faq [aria-expanded]');
  await page.goto('/tabs/profile/faq');
  await expect(questions).toHaveCount(4);

  await search.fill('SERVIÇO');
  // The words match nothing in the topic shown at first. They stay in force when another topic is
  // opened, which then lists two questions.
  await expect(page.getByText('Nada por aqui...')).toBeVisible();
  await buttonWith(page, 'Dúvidas sobre Pagamentos').click();
  await expect(questions).toHaveText(['O que é a taxa de serviço?', 'Qual é o valor da taxa de serviço?']);
  await questions.first().click();
  await expect(page.getByText('É o valor que cobre a separação')).toBeVisible();

  // Small letters, no cedilla and a space at the end must find the same two questions as
  // "SERVIÇO".
  await search.fill('servico ');
  await expect(questions).toHaveCount(2);
  await button(page, 'Limpar busca').click();
  await expect(questions).toHaveCount(8);
  await page.locator('vendaro-button-empty').click();
  await expect(buttonWith(page, 'Fale com a gente')).toBeVisible();
});

test('the legal texts and the version show with nothing but the files of the app', async ({ page }) => {
  // Without a network a phone has the app's own files, but reaches none of these servers.
  await page.route(
    /\/(commerce|polygon|cashback|campaigns|partner|site|search|maps|pixel|recording)\//,
    (route) => route.abort(),
  );
  const askedByFrames: string[] = [];
  page.on('request', (request) => {
    // Only a frame within the page has a parent, so the app's own requests are left out.
    if (request.frame().parentFrame()) askedByFrames.push(new URL(request.url()).pathname);
  });

  await test.step('the documents bring all that they need', async () => {
    await page.goto('/tabs/profile/terms');
    await expect(page.frameLocator('.webPage').getByRole('heading', { name: '22. GARANTIA' })).toBeVisible();
    await page.goto('/tabs/profile/policies');
    await expect(page.frameLocator('.webPage').getByRole('heading', { name: 'ATUALIZAÇÕES' })).toBeVisible();
    // The exact list proves that neither document asked for a style, font or picture besides
    // itself.
    expect(askedByFrames).toEqual([
      '/assets/html/termos-de-uso.html',
      '/assets/html/politica-de-privacidade.html',
    ]);
  });

  await test.step('sections open and close each by itself', async () => {
    await page.goto('/tabs/profile/use-terms');
    const forum = page.getByText('comarca de São Luís');
    const glossary = page.getByText('q. Bot:');
    await buttonWith(page, '21 - FORO').click();
    await buttonWith(page, 'ANEXO I').click();
    await expect(glossary).toBeVisible();
    await expect(forum).toBeVisible();
    // Closing one section must leave the other open, unlike an accordion that allows a single one.
    await buttonWith(page, '21 - FORO').click();
    await expect(forum).toBeHidden();
    await expect(glossary).toBeVisible();

    await page.goto('/tabs/profile/privacy-police');
    await buttonWith(page, 'COMO OS DADOS SÃO TRATADOS?').click();
    await expect(page.getByText('Para quais finalidades?')).toBeVisible();
  });

  await page.goto('/tabs/profile/about');
  await expect(page.getByText(/Versão: \d+\.\d+\.\d+/)).toBeVisible();
});
