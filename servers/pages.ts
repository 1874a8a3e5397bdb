import { html } from 'hono/html';
import { area, browserScript, foreign } from './area.ts';
import { found } from './world/found.ts';

/** Pages that the app opens in a frame or a browser, and the services that watch how it is used. */
export const pages = area('/');
for (const service of ['/chatbot/*', '/site/*', '/viewer', '/pixel/*', '/recording/*'])
  pages.use(service, foreign);

const legalTexts: Record<string, { title: string; content: string }> = {
  'termos-de-uso': {
    title: 'Termos de uso',
    // The app must show the text, but neither run the script nor keep `onclick`.
    content:
      '<h2>1. Aceite</h2><p onclick="window.harmed = true">Ao usar o Vendaro você aceita estes termos.</p>' +
      '<script>window.harmed = true</script><p>As ofertas valem enquanto durarem os estoques.</p>',
  },
  'politica-de-privacidade': {
    title: 'Política de privacidade',
    content: '<h2>1. Seus dados</h2><p>Usamos seus dados para entregar suas compras, e para mais nada.</p>',
  },
};

pages.get('/commerce/layout/generic-content/:id', (c) => c.json(found(legalTexts[c.req.param('id')])));

pages.get('/chatbot/', (c) => c.html(page('Atendimento', 'Olá! Como podemos ajudar?')));
pages.get('/viewer', (c) => {
  const [file] = found(/\/files\/[\w-]+\.pdf$/.exec(c.req.query('url') ?? ''));
  const shown = html`<object data="${file}" type="application/pdf" style="width: 100%; height: 80vh">
    <a href="${file}">Abrir o documento</a>
  </object>`;
  return c.html(page('Documento', shown));
});
pages.get('/site/app/vendaro/termos/:id/', (c) => {
  const { title, content } = found(legalTexts[c.req.param('id')]);
  return c.html(page(title, content.replace(/<script>.*?<\/script>|<[^>]+>/g, ' ')));
});
pages.get('/site/*', (c) =>
  c.html(page('Grupo Borcelo', 'Na demonstração, esta página faz as vezes do site do grupo.')),
);

pages.get('/pixel/library.js', browserScript('pixel'));
pages.post('/pixel/events', (c) => c.json({}));
pages.get('/recording/library.js/:project?', browserScript('recording'));
/** Where a push message wants to know that it was opened. */
pages.post('/site/metrics', (c) => c.json({}));

export function page(title: string, text: string | ReturnType<typeof html> = '') {
  return html`<!doctype html>
    <html lang="pt-BR">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width" />
      <title>${title}</title>
      <h1>${title}</h1>
      <p>${text}</p>
    </html>`;
}
