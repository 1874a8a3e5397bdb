/*
 * Gives each asset path the drawing that belongs there. The script that writes the assets goes
 * through the keys and chooses the format by a key's extension: an SVG is written as text, a GIF
 * is filmed and gets its resting SVG beside it, and PNG and JPEG are photographed in a browser.
 * All drawings are made while this module loads, and `icon` reads its file at that moment. An icon
 * name that doesn't exist therefore stops the script before it empties the folder. The functions
 * at the end add the keys that follow a pattern.
 */
import {
  amber,
  blue,
  type Drawing,
  drawing,
  green,
  icon,
  illustration,
  ink,
  letters,
  loading,
  plate,
  red,
  tick,
  white,
  word,
} from './drawing.ts';
import { appIcon, borceloLogo, vendaroLogo, welcomeGround } from './logos.ts';
import { confetti, gift, large, regulationPaper, scratchCover, ticket } from './prize-draw.ts';
import * as scenes from './scenes.ts';
import { welcomeScene } from './welcome.ts';

/** Shown where a product or department has no picture: a box. */
const missing = drawing(
  96,
  96,
  `<path d="M20 34L48 20L76 34V66L48 80L20 66ZM20 34L48 48L76 34M48 48V80M34 27L62 41V52" fill="none" stroke="#9aa0af" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"/>`,
);

/** The map puts the place at the middle of the picture, so the pin's tip is there. */
const mapPin = drawing(
  57,
  57,
  `<ellipse cx="28.5" cy="29" rx="6" ry="2" fill="${ink}" fill-opacity=".25"/>
   <path d="M28.5 28.5C21 19.5 18 15 18 11A10.5 10.5 0 0 1 39 11C39 15 36 19.5 28.5 28.5Z" fill="${ink}" stroke="${white}"/>
   <circle cx="28.5" cy="11" r="4" fill="${amber}"/>`,
);

/**
 * The outline lies 1 unit inside the picture because half of its stroke of 2 falls outside its
 * path; at 0 it would be cut off. The dark stripe is a line at y 13 with a width of 7, so it
 * covers 9.5 to 16.5. The amber ring goes from x 38 to 57, and the digits are centred on its
 * middle, 47.5. Whoever moves the ring must move the digits too.
 */
const cardBack = drawing(
  64,
  44,
  `<rect x="1" y="1" width="62" height="42" rx="6" fill="${white}" stroke="${ink}" stroke-width="2"/>
   <path d="M1 13H63" stroke="${ink}" stroke-width="7"/><path d="M8 27H36" stroke="#b9bdc9" stroke-width="6"/>
   <rect x="38" y="21" width="19" height="12" rx="6" fill="none" stroke="${amber}" stroke-width="2"/>${word('123', 8, 47.5, 27.5)}`,
);

/** Every picture of the app, by its file under assets/imgs/. The screens use these names. */
export const pictures: Record<string, Drawing> = {
  // Pages without content, and great moments
  'attention.svg': illustration(scenes.attention),
  'done.svg': tick(),
  'empty-cart.svg': illustration(scenes.basket),
  'empty-orders.svg': illustration(scenes.receipt),
  'empty-place.svg': illustration(scenes.place),
  'empty-search.svg': illustration(scenes.search),
  'location-off.svg': illustration(scenes.locationOff),
  'market.svg': illustration(scenes.store),
  'not-delivered.svg': illustration(scenes.van),
  'offline.svg': illustration(scenes.offline),
  'sent.svg': illustration(scenes.sent),
  'update.svg': illustration(scenes.phone),
  'cards/check.png': illustration(scenes.attention),
  'checkout/check-payment.png': tick(),
  'icons/SemResultado.svg': illustration(scenes.search),
  'icons/check.svg': illustration(scenes.done),
  'icons/commission.png': illustration(scenes.coins),
  'icons/cross-mark.svg': illustration(scenes.cross),
  'icons/emptySearchIcon.svg': illustration(scenes.search),
  'icons/icon-check-blue.png': tick(),
  'icons/image_sugestion.png': illustration(scenes.suggestion),
  'icons/img-no-cd.png': illustration(scenes.warehouse),
  'icons/info-cash-2.png': illustration(scenes.coins),
  'icons/invoice.svg': illustration(scenes.invoice),
  'icons/no-searc-history.svg': illustration(scenes.invoice),
  'icons/not-orders.png': illustration(scenes.receipt),
  'icons/rafiki.png': illustration(scenes.search),
  'icons/rendaExtra.png': illustration(scenes.coins),
  'icons/search-rca.png': illustration(scenes.search),
  'icons/sem-limite.png': illustration(scenes.noLimit),
  'icons/solicitacaoEnviado.png': illustration(scenes.sent),
  'icons/start.png': illustration(scenes.star),
  'icons/switchLocationArrow.png': illustration(scenes.locationOff),
  'icons/welcomeLogin.png': illustration(scenes.store),
  'search-city/pin.jpg': illustration(scenes.place),

  // The birthday programme and the prize draw
  'draw-ground.svg': confetti,
  'no-prize.svg': illustration(ticket),
  'prize.svg': illustration(gift),
  'icons/icon-cadastro (1).png': large('person-add-outline', 200, 200, '#e0effb'),
  'icons/icon-cpf 1.png': large('id-card-outline', 200, 200, '#fdf3cd'),
  'icons/icon-sorte.png': large('ticket-outline', 200, 200, '#e2f2e5'),
  'icons/img1.png': large('car-outline', 231, 173),
  'icons/img2.png': large('home-outline', 231, 173),
  'icons/img3.png': large('tv-outline', 231, 173),
  'icons/img4.png': large('cart-outline', 231, 173),
  'icons/rasparOpen.svg': scratchCover,
  'icons/Regulamento.jpg': regulationPaper('Aniversário Borcelo'),
  'icons/regulamento-e-certificado.jpg': regulationPaper('Regulamento completo'),

  // Pictures that move. Each has an SVG of the same name beside it, which doesn't
  'animations/check.gif': tick(),
  'icons/loading.gif': loading(scenes.van),
  'icons/loading1.gif': loading(scenes.basket),
  'icons/loading2.gif': loading(scenes.box),
  'icons/loading3.gif': loading(scenes.van),

  // The welcome page: its ground and what stands on it
  'auth/welcome.svg': welcomeScene,
  'icons/background-black.jpeg': welcomeGround,

  // The app's icon in a browser's tab. It is no SVG, since the browser draws it anew for each page that opens
  'icon.png': appIcon,

  // Logos
  'auth/customer-vd.png': vendaroLogo(ink),
  'icons/logo-borcelo-about.png': borceloLogo(ink),
  'icons/logo-borcelo.png': borceloLogo(white),
  'icons/logo-vendaro-header.svg': vendaroLogo(white),
  'icons/vendaro.png': vendaroLogo(ink),

  // Where a product or department has no picture
  'icons/categoriesNull.png': missing,
  'icons/image-padrao.png': missing,
  'icons/notImage.png': missing,

  // Icons
  'cards/card-outline.svg': icon('card-outline'),
  'icons/add-card.svg': icon('add-circle-outline'),
  'icons/arrow-blue-historic.svg': icon('chevron-down-outline', blue),
  'icons/arrowChangeAddress.png': icon('chevron-forward-outline'),
  'icons/boleto.png': icon('barcode-outline'),
  'icons/boleto.svg': icon('barcode-outline'),
  'icons/boleto_borcelo.png': icon('barcode-outline'),
  'icons/cadeado.svg': icon('lock-closed-outline'),
  'icons/campaign-segment.svg': icon('trending-down-outline'),
  'icons/carteiraSeller.svg': icon('wallet-outline'),
  'icons/chains.png': icon('link-outline'),
  'icons/combo-complete.png': icon('checkmark-circle', green),
  'icons/dadosSeller.svg': icon('business-outline'),
  'icons/date-order.svg': icon('calendar-outline'),
  'icons/default-icon.svg': icon('create-outline'),
  'icons/default-image-order.svg': icon('card-outline'),
  'icons/deleItemCartWhite.svg': icon('trash-outline', white),
  'icons/delete.svg': icon('trash-outline'),
  'icons/delivery_day.svg': icon('cube-outline'),
  'icons/direcao.svg': icon('chevron-down-outline'),
  'icons/discount-blue.png': icon('pricetag', blue),
  'icons/email.svg': icon('mail-outline'),
  'icons/filterListBrand.png': icon('options-outline'),
  'icons/icon-business-order.png': icon('briefcase-outline'),
  'icons/icon-home.svg': icon('home-outline'),
  'icons/icon-receipts-upload.svg': icon('cloud-upload-outline'),
  'icons/limit-financial.svg': icon('wallet-outline', green),
  'icons/lojaFisica.svg': icon('storefront-outline'),
  'icons/market-order.png': icon('storefront-outline'),
  'icons/market_outline.svg': icon('storefront-outline'),
  'icons/no-cancel.svg': icon('lock-open-outline', green),
  'icons/no-has-recente-sale.svg': icon('bag-remove-outline', red),
  'icons/no-limit.svg': icon('wallet-outline', red),
  'icons/no-vencido.svg': icon('checkmark-circle-outline', green),
  'icons/noun-filter.svg': icon('options-outline'),
  'icons/order-filter.svg': icon('options-outline'),
  'icons/order-recente.svg': icon('bag-check-outline', green),
  'icons/payment-pickup.svg': icon('cash-outline'),
  'icons/sales-copy.png': icon('copy-outline'),
  'icons/share-pdf.png': icon('share-social-outline'),
  'icons/support-order.svg': icon('chatbubble-ellipses-outline'),
  'icons/true-bloked.svg': icon('lock-closed-outline', red),
  'icons/true-vencimento.svg': icon('alert-circle-outline', red),
  'icons/Vector.svg': icon('pricetag', amber),

  // Marks on products
  'icons/flagCD.svg': letters('CD', ink, white),
  'icons/icoCentro.svg': letters('CD', ink, white),
  'icons/clubGalporiIcon.png': icon('paw'),

  // On maps
  'icons/icon-pin1.png': mapPin,
  'icons/pin4.png': icon('location', blue),
  'icons/appleMap.png': plate('Apple'),
  'icons/googleMaps.png': plate('Google'),
  'icons/wase.png': plate('Waze'),

  // Ways to pay
  'flags/pix.png': plate('Pix'),
  'icons/card-cvv.png': cardBack,
  'icons/icon-payment-pix.svg': plate('Pix'),
  'icons/icon-payment-vr.svg': plate('VR'),
  'icons/mastercard.png': plate('Master'),
  'icons/payment-pix.png': plate('Pix'),
  'icons/pix-order.svg': plate('Pix'),
  'icons/visa.png': plate('Visa'),
  ...cardBrands(),

  ...states(),
};

/** The makers of cards, small and large; of vouchers only small ones. */
function cardBrands(): Record<string, Drawing> {
  // The key becomes part of the file name, the value is the text on the plate. The two may differ,
  // as with `hypercard` and "Hiper", so a new text leaves the paths alone, while a new key changes
  // the paths that the screens must use. `plate` shrinks longer texts: "Visa" would get 68 / 4 =
  // 17 and is held at 14, "Diners" gets 68 / 6, about 11.3.
  const makers = {
    american: 'Amex',
    diners: 'Diners',
    elo: 'Elo',
    hypercard: 'Hiper',
    jcb: 'JCB',
    master: 'Master',
    quelvi: 'Quelvi',
    visa: 'Visa',
  };
  // Each maker gives two pairs of path and drawing: `visa` becomes `cards/visa.svg` and
  // `flags/visa.png`. `flatMap` removes only the outer array of each result, so the pairs stay
  // whole, as `Object.fromEntries` needs them. Both files show the same plate of 48 by 32 units,
  // but the PNG is rendered at three pixels a unit, which makes it 144 by 96.
  const files = Object.entries(makers).flatMap(([brand, name]) => [
    [`cards/${brand}.svg`, plate(name)],
    [`flags/${brand}.png`, plate(name)],
  ]);
  // TypeScript takes the pairs for plain arrays and not for tuples, so `Object.fromEntries`
  // returns `any` here. The cast gives the values their type back, but it checks nothing. The
  // eight makers bring 16 files, and the two vouchers add one each under `cards/`, without a
  // partner under `flags/`.
  return {
    ...(Object.fromEntries(files) as Record<string, Drawing>),
    'cards/ticket.svg': plate('Ticket'),
    'cards/vr.svg': plate('VR'),
  };
}

/** The states where the group has stores, and the whole country: a customer finds his city by them. */
function states(): Record<string, Drawing> {
  // Light grounds, since `letters` writes in dark ink unless it gets another colour. The order
  // counts: a state takes its tint by its position, and the first tint also serves the whole
  // country.
  const tints = ['#fdebd3', '#e0effb', '#e2f2e5', '#fbe5e6', '#ece8fa', '#fdf3cd'];
  // The code is both the file's name and the text on the tile. There are nine states and six
  // tints, so the remainder starts the tints again: PE has index 6, 6 % 6 = 0, and gets the ground
  // of AL; PI and SE repeat those of BA and CE. A state put in the middle of the list shifts the
  // tints of those after it, and their pictures change too.
  const files = ['AL', 'BA', 'CE', 'MA', 'PA', 'PB', 'PE', 'PI', 'SE'].map((state, index) => [
    `maps/${state}.png`,
    letters(state, tints[index % tints.length]),
  ]);
  return {
    ...(Object.fromEntries(files) as Record<string, Drawing>),
    'maps/TODOS.png': letters('BR', tints[0]),
  };
}
