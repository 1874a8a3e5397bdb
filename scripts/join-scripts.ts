import { globSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { basename, join, resolve } from 'node:path';
import { rolldown } from 'rolldown';

/**
 * Angular makes a script for every set of pages that share some code, so one page waits for dozens of files in several
 * rounds. That is too slow on a customer's way from the home tab to the payment. This way has five stretches, each
 * with one joined script. It holds all that the modules named here need, but for what an earlier stretch has loaded.
 */
const stretches = {
  stores: ['market-place.service', 'search.page'],
  shelves: ['home-banners.component', 'shelf.service', 'market-detail.page'],
  // The home tab's card and the checkout share a switch. Without a file of its own the card would load the checkout.
  birthday: ['birthday-vendaro.service', 'birthday-vendaro.component'],
  buying: ['products.module', 'product-expand-detail.page', 'cart.module', 'cart-detail.page'],
  paying: ['of-product.modal', 'checkout-new.module', 'checkout-new.page'],
};

/** Joins the scripts of a built app, and lets its page load the new ones. */
export async function joinScripts(folder: string): Promise<void> {
  const scripts = globSync(join(folder, '*.js')).map((file) => resolve(file));
  const scriptOf = (module: string) => {
    const script = scripts.find((file) => moduleOf(file) === module);
    if (!script) throw new Error(`The build has no script for ${module}: is it still loaded with import()?`);
    return script;
  };
  const groups = Object.entries(stretches).map(([name, modules]) => {
    const members = modules.map(scriptOf);
    return { name, test: (id: string) => members.includes(id) };
  });

  const main = scriptOf('main');
  await using bundle = await rolldown({
    input: { main },
    preserveEntrySignatures: 'allow-extension',
    checks: { ineffectiveDynamicImport: false },
  });
  const { output } = await bundle.generate({
    minify: { mangle: false, compress: false },
    entryFileNames: '[name]-[hash].js',
    chunkFileNames: ({ name }) => `${moduleOf(`${name}.js`)}-[hash].js`,
    codeSplitting: { groups: [{ name: 'main', tags: ['$initial'] }, ...groups] },
  });

  scripts.forEach((file) => rmSync(file));
  for (const file of output) if (file.type === 'chunk') writeFileSync(join(folder, file.fileName), file.code);
  const page = join(folder, 'index.html');
  // Each stretch needs the bundler's few helpers. Loaded with the page, they don't cost a second round.
  const helpers = output
    .filter(({ name }) => name === 'rolldown-runtime')
    .map(({ fileName }) => `<link rel="modulepreload" href="${fileName}">`);
  writeFileSync(
    page,
    readFileSync(page, 'utf8')
      .replace(basename(main), output[0].fileName)
      .replace('</body>', `${helpers.join('')}</body>`),
  );
}

/** A script's name without its hash. */
function moduleOf(script: string): string {
  return basename(script).replace(/(-[\w-]{8})?\.js$/, '');
}
