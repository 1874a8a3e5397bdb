/*
 * Draws the app's pictures on request instead of keeping image files. The SVG route takes the kind
 * and the name from the address: products go through `product`, and other kinds through a function
 * in the `drawn` table. Both rely mostly on `emoji`, which fills one shared table at its first
 * use. A name that nobody can draw travels back as undefined and ends in `found`. Bitmaps have a
 * route of their own, which computes a packet from the item's number alone.
 */
import { area } from './area.ts';
import { readEmoji } from './emoji.ts';
import { pack } from './packaging.ts';
import { drawPng } from './png.ts';
import { productEmoji, productLook } from './product-looks.ts';
import { found } from './world/found.ts';

/** What products, departments, kinds of store, brands and stores look like: "/img/product/7.svg". */
export const pictures = area('/img');

// One product of the demo has no picture, to show what the app does then.
pictures.get('/missing.png', (c) => c.body(null, 404));

// In a crowded world, which is there for measuring, products have bitmaps as in a real shop: an emoji is slow to draw.
pictures.get('/packet/:file{[0-9]+\\.png}', (c) => {
  // A day in seconds. The picture follows from its address, so the app need not ask again for each
  // screen.
  c.header('Cache-Control', 'max-age=86400');
  // `parseInt` stops at the dot, so "7.png" gives 7.
  return c.body(packet(parseInt(c.req.param('file'))), 200, { 'Content-Type': 'image/png' });
});

// The pattern of `:file` asks for at least one character before ".svg", so a name is not empty
// when it reaches the drawing functions.
pictures.get('/:kind/:file{.+\\.svg}', (c) => {
  const { kind, file } = c.req.param();
  const name = file.replace(/\.svg$/, '');
  // Items count from 1 and the array from 0: "7" reads `items[6]`. A name that is no number gives
  // NaN, which finds no item, and the category stays undefined.
  const category = c.env.world.items[Number(name) - 1]?.category;
  // Products stand apart from `drawn` because they also need the category. An unknown kind has no
  // entry there and gives undefined, like an unknown name.
  const svg = kind === 'product' ? product(name, category) : drawn[kind]?.(name);
  c.header('Cache-Control', 'max-age=86400');
  return c.body(found(svg), 200, { 'Content-Type': 'image/svg+xml' });
});

/** How each other kind of picture is drawn, by the name of its file. */
const drawn: Record<string, (name: string) => string | undefined> = {
  // A department's section has the picture of its first category.
  department: (name) => emoji(departments[name] ?? productLook('', Number(`${name}1`)).picture),
  category: (name) => emoji(kindsOfStore[name]),
  tile: (name) => emoji(tiles[name]),
  prize: (name) => emoji(prizes[name]),
  confetti,
  banner,
  store: storeSign,
  brand: nameplate,
};

/**
 * Emoji names by the department's name or number. A number without an entry, such as 7, falls back
 * in `drawn` to `productLook` with category 71.
 */
const departments: Record<string, string> = {
  ofertas: 'label',
  vendaro: 'ticket',
  novamente: 'shopping-cart',
  cashback: 'money-bag',
  1: 'cooked-rice',
  2: 'beverage-box',
  3: 'red-apple',
  4: 'cut-of-meat',
  5: 'bucket',
  6: 'lotion-bottle',
  8: 'paw-prints',
  9: 'television',
};

const kindsOfStore: Record<string, string> = {
  supermercados: 'basket',
  atacado: 'package',
  empresas: 'briefcase',
  eletro: 'television',
  cashback: 'money-bag',
  pet: 'dog-face',
  parceiros: 'handshake',
};

const tiles: Record<string, string> = { ofertas: 'hot-beverage', encartes: 'leafy-green' };

const prizes: Record<string, string> = {
  festa: 'party-popper',
  carro: 'automobile',
  casa: 'house',
  televisor: 'television',
};

/**
 * A look may name a packet, and then the emoji is drawn on it, else the emoji is the whole
 * picture. Without an emoji nothing is packed, and undefined goes on to the route.
 */
function product(item: string, category?: number): string | undefined {
  const look = productLook(item, category);
  const picture = emoji(look.picture);
  return picture && look.packet ? pack(look.packet, Number(item), picture) : picture;
}

/**
 * Filled by the first call of `emoji` and kept while the server runs, so the emoji are read once.
 */
let emojiByName: Record<string, string> | undefined;

/**
 * `readEmoji` is asked just for the names in the listed tables, so a new table of emoji names must
 * join the list. Reading at the first call, not at loading, also lets `bannerEmoji` be declared
 * further down.
 */
function emoji(name?: string): string | undefined {
  emojiByName ??= readEmoji(
    [productEmoji, departments, kindsOfStore, tiles, prizes, bannerEmoji].flatMap((names) =>
      Object.values(names),
    ),
  );
  // An undefined name comes back as undefined, so callers may pass on a failed lookup without a
  // check.
  return name && emojiByName[name];
}

const bannerEmoji: Record<string, string> = {
  hortifruti: 'red-apple',
  cafe: 'hot-beverage',
  limpeza: 'soap',
  atacado: 'package',
  bebidas: 'beverage-box',
};

/**
 * `banner` takes these by position, 0 to 4, and `nameplate` by remainder. A shorter list would
 * leave a banner without its ground.
 */
const tints = ['#e2f2e4', '#fdebd3', '#e0eefb', '#fdf2cf', '#ece7f8'];

/** A wide picture with two lines of text, "Hortifruti da semana". A countdown may cover its lowest part. */
function banner(name: string): string | undefined {
  const texts: Record<string, [ground: string, first: string, second: string]> = {
    hortifruti: [tints[0], 'Hortifrúti', 'da semana'],
    cafe: [tints[1], 'Café da manhã', 'em oferta'],
    limpeza: [tints[2], 'Casa limpa', 'gastando pouco'],
    atacado: [tints[3], 'Compre mais', 'pague menos'],
    bebidas: [tints[4], 'Bebidas', 'para o estoque'],
  };
  // Stops before the destructuring, which would throw for an unknown name.
  if (!texts[name]) return undefined;
  const [ground, first, second] = texts[name];
  // The emoji is an SVG itself and is nested in the banner. `replace` changes just the first
  // "<svg", its outer tag. The box ends at x 600 of 656 and y 198 of 256, which leaves the lowest
  // part free for the countdown.
  const picture = emoji(bannerEmoji[name])?.replace('<svg', '<svg x="432" y="30" width="168" height="168"');
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 656 256"><rect width="656" height="256" fill="${ground}"/>
<g font-family="Roboto,system-ui,sans-serif" font-size="44" font-weight="700" fill="#15181f"><text x="40" y="104">${first}</text><text x="40" y="158">${second}</text></g>${picture}</svg>`;
}

/**
 * Ignores the file's name, so any name gives the same picture. The dots look scattered but are
 * computed, not random, so that each request draws them alike.
 */
function confetti(): string {
  const colours = ['#f8b84e', '#7abb88', '#0582df', '#dd2027'];
  const dots = Array.from({ length: 60 }, (_, index) => {
    // The steps are far wider than a dot and wrap at the edges, so neighbours in the list land
    // apart. Dot 4 has x 692 % 656 = 36, y 388 % 380 = 8 and radius 8.
    const x = (index * 173) % 656;
    const y = (index * 97) % 380;
    return `<circle cx="${x}" cy="${y}" r="${4 + (index % 5)}" fill="${colours[index % 4]}"/>`;
  });
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 656 380"><rect width="656" height="380" fill="#fdf2cf"/>${dots.join('')}</svg>`;
}

/**
 * Each sign is one path in a square of 96, drawn as a thick line without filling, so a new shape
 * must read well as an outline.
 */
function storeSign(kind: string): string | undefined {
  const signs: Record<string, [ground: string, line: string, shape: string]> = {
    super: ['#0366b3', '#fff', 'M26 44h44l-5 25a5 5 0 0 1-5 4H36a5 5 0 0 1-5-4zM36 44c0-24 24-24 24 0'],
    atacado: ['#15181f', '#f8b84e', 'M24 50h20v20H24zM52 50h20v20H52zM38 24h20v20H38z'],
    eletro: ['#5b3fa8', '#fff', 'M24 30h48v30H24zM40 72h16M48 60v12'],
    pet: [
      '#246b3a',
      '#fff',
      'M34 60c0-8 6-14 14-14s14 6 14 14-6 11-14 11-14-3-14-11zM30 42v1M41 29v1M55 29v1M66 42v1',
    ],
  };
  if (!signs[kind]) return undefined;
  const [ground, line, shape] = signs[kind];
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96"><rect width="96" height="96" fill="${ground}"/><path d="${shape}" fill="none" stroke="${line}" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/></svg>`;
}

/** The bitmap of a product: a packet with a round label, on white. */
function packet(item: number): Buffer<ArrayBuffer> {
  // The number picks the colour, so a product keeps it: item 7 has 7 % 5 = 2, the third one.
  const wrappings = ['0366b3', '246b3a', 'f8b84e', '5b3fa8', 'c8452f'];
  const ground = 0;
  const wrapping = 1;
  const label = 2;
  // `ground`, `wrapping` and `label` are indexes into this list of colours, so both must keep the
  // same order.
  return drawPng(200, ['ffffff', wrappings[item % wrappings.length], 'fdebd3'], (x, y) => {
    // The packet reaches 64 points to each side of the centre and 90 up and down, so x runs from
    // 36 to 164 and y from 10 to 190. Testing this first leaves the label to points inside it.
    if (Math.abs(x - 100) > 64 || Math.abs(y - 100) > 90) return ground;
    return Math.hypot(x - 100, y - 100) < 40 ? label : wrapping;
  });
}

/** The picture of a brand: its initials, since the app shows the name below. */
function nameplate(name: string): string {
  // "Casa Boa Vista" gives "CBV", cut to "CB". Two spaces in a row make an empty word, whose
  // missing letter `join` turns into nothing.
  const initials = name
    .split(' ')
    .map((word) => word[0])
    .join('')
    .slice(0, 2);
  // Length and first letter choose the tint, so a brand has the same one each time: "Vila" has (4
  // + 86) % 5 = 0, the first tint.
  const ground = tints[(name.length + name.charCodeAt(0)) % tints.length];
  // "<" and "&" would break the SVG as markup, so they are dropped: the initials "B&" show as "B".
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96"><rect width="96" height="96" fill="${ground}"/><text x="48" y="62" text-anchor="middle" font-family="Roboto,system-ui,sans-serif" font-size="40" font-weight="700" fill="#15181f">${initials.replace(/[<&]/g, '')}</text></svg>`;
}
