/** Draws every picture under assets/. The files are committed, so run this after a change of a drawing. */
import { mkdir, rm, writeFile } from 'node:fs/promises';
import { dirname, extname, join } from 'node:path';
import { pictures } from './pictures/files.ts';
import { type Render, withRenderer } from './pictures/render.ts';

const folder = join(import.meta.dirname, '../src/assets/imgs');

await rm(folder, { recursive: true, force: true });
await withRenderer(async (render) => {
  for (const name of Object.keys(pictures)) await draw(name, render);
});
console.log(`${Object.keys(pictures).length} pictures`);

async function draw(name: string, render: Render): Promise<void> {
  const picture = pictures[name];
  const file = join(folder, name);
  await mkdir(dirname(file), { recursive: true });
  switch (extname(name)) {
    case '.svg':
      return writeFile(file, picture.svg);
    case '.gif':
      // Customers who want no motion see this one instead.
      await writeFile(file.replace(/gif$/, 'svg'), picture.svg);
      return writeFile(file, await render(picture, 'gif'));
    case '.png':
      return writeFile(file, await render(picture, 'png'));
    default:
      return writeFile(file, await render(picture, 'jpeg'));
  }
}
