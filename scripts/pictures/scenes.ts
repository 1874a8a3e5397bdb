/*
 * Describes the line drawings as path data on a canvas of 176 by 132 units. `illustration` and
 * `loading` turn a scene into a picture: they lay the shelf first, then `behind`, `body`, `also`
 * and `details`, each over the one before. What stands on the shelf ends at y 110, because its
 * stroke reaches 111.5 and the shelf's begins at 112. `loading` ignores `mark` and moves the amber
 * stroke itself.
 */
import { amber, type Scene } from './drawing.ts';

/**
 * Has no fill or colour of its own, so that `place` can append a ring to the same path.
 */
const pin = 'M88 110C66 84 56 70 56 52A32 32 0 0 1 120 52C120 70 110 84 88 110Z';
const sparks = 'M30 40H40M35 35V45M140 30H150M145 25V35';

export const basket: Scene = {
  body: 'M64 58C64 22 112 22 112 58M46 58H130L121 104A8 8 0 0 1 113 110H63A8 8 0 0 1 55 104Z',
  details: 'M72 73L75 95M88 73V95M104 73L101 95',
  mark: [56, 120],
};

/**
 * The ring is two half circles, since an arc that ends where it starts isn't drawn.
 */
export const place: Scene = {
  behind: 'M24 110V94L36 84L48 94V110M130 110V98L140 90L150 98V110',
  body: `${pin}M100 52A12 12 0 1 0 76 52A12 12 0 1 0 100 52`,
  mark: [72, 104],
};

/**
 * Keeps the ground and mark of `place` and adds a slash to its body. It must come after `place`,
 * whose value it reads at once.
 */
export const locationOff: Scene = { ...place, body: `${place.body}M48 26L128 98` };

export const search: Scene = {
  behind:
    'M28 110V84A4 4 0 0 1 32 80H52A4 4 0 0 1 56 84V110M34 90H50M132 110V82C132 76 137 76 137 70V62H147V70C147 76 152 76 152 82V110',
  body: 'M120 56A30 30 0 1 0 60 56A30 30 0 1 0 120 56M112 78L130 96',
  also: '<path d="M80 46H100V68H80Z" stroke="#b9bdc9" stroke-dasharray="2 7"/>',
  mark: [70, 110],
};

/**
 * The amber line and a grey one share the path from 70 to 94 at y 50. `details` comes later, so
 * the thin grey line lies on the broad amber one.
 */
export const receipt: Scene = {
  body: 'M58 18H118V110L108 102L98 110L88 102L78 110L68 102L58 110Z',
  also: `<path d="M70 50H94" stroke="${amber}" stroke-width="9"/>`,
  details: 'M70 34H106M70 50H94M70 66H106M70 82H86M102 82H106',
  mark: [60, 116],
};

export const invoice: Scene = {
  body: 'M50 18H104L126 40V110H50ZM104 18V40H126',
  details: 'M64 58H112M64 74H112M64 90H88',
  mark: [56, 120],
};

export const done: Scene = {
  behind: sparks,
  body: 'M128 64A40 40 0 1 0 48 64A40 40 0 1 0 128 64M70 65L83 78L108 50',
  mark: [64, 112],
};

export const cross: Scene = {
  body: 'M128 64A40 40 0 1 0 48 64A40 40 0 1 0 128 64M74 50L102 78M102 50L74 78',
  mark: [64, 112],
};

export const attention: Scene = {
  body: 'M82 26A7 7 0 0 1 94 26L138 101A6 6 0 0 1 133 110H43A6 6 0 0 1 38 101ZM88 54V80M88 94V95',
  mark: [60, 116],
};

export const offline: Scene = {
  behind: 'M16 74H44M132 74H160',
  also: `<path d="M93 34V44M80 38L84 47M106 38L102 47" stroke="${amber}" stroke-width="4"/>`,
  body: 'M44 58H66A6 6 0 0 1 72 64V84A6 6 0 0 1 66 90H44ZM72 68H82M72 80H82M132 56H112A8 8 0 0 0 104 64V84A8 8 0 0 0 112 92H132Z',
  mark: [70, 106],
};

/** A card with a lock in front of it. */
export const noLimit: Scene = {
  body: 'M40 42H124A8 8 0 0 1 132 50V102A8 8 0 0 1 124 110H40A8 8 0 0 1 32 102V50A8 8 0 0 1 40 42ZM116 78V68A12 12 0 0 1 140 68V78M110 78H146V110H110Z',
  details: 'M33 60H104M46 78H72M128 90V98',
  mark: [56, 120],
};

export const warehouse: Scene = {
  body: 'M32 110V56L88 28L144 56V110ZM60 110V72H116V110',
  details: 'M60 85H116M60 97H116M80 56H96',
  mark: [64, 112],
};

export const suggestion: Scene = {
  behind: sparks,
  body: 'M52 26H124A10 10 0 0 1 134 36V78A10 10 0 0 1 124 88H86L64 110V88H52A10 10 0 0 1 42 78V36A10 10 0 0 1 52 26Z',
  details: 'M88 43V71M74 57H102',
  mark: [56, 104],
};

export const sent: Scene = {
  behind: 'M14 62H30M22 78H30M10 94H30',
  body: 'M50 42H138A6 6 0 0 1 144 48V104A6 6 0 0 1 138 110H50A6 6 0 0 1 44 104V48A6 6 0 0 1 50 42ZM46 45L94 82L142 45',
  mark: [64, 124],
};

export const star: Scene = {
  behind: sparks,
  body: 'M88 19L100.9 51.2L135.6 53.5L108.9 75.8L117.4 109.5L88 91L58.6 109.5L67.1 75.8L40.4 53.5L75.1 51.2Z',
  mark: [54, 122],
};

export const van: Scene = {
  behind: 'M8 70H20M4 86H20',
  body: 'M28 46H104V100H28ZM104 62H128L148 84V100H104ZM64 100A10 10 0 1 0 44 100A10 10 0 1 0 64 100M134 100A10 10 0 1 0 114 100A10 10 0 1 0 134 100',
  details: 'M114 72H125L134 84H114Z',
  mark: [60, 116],
};

export const box: Scene = {
  body: 'M48 56H128V110H48ZM48 56L60 36H116L128 56',
  details: 'M80 58V76H96V58M60 98H72',
  mark: [60, 116],
};

export const store: Scene = {
  body: 'M40 56H136V110H40ZM42 28H134L146 56H30ZM100 110V72H122V110',
  details: 'M66 30L59 54M88 30V54M110 30L117 54M54 72H84V92H54Z',
  mark: [56, 120],
};

/**
 * A coin is 12 high: four reach from 110 up to 62, two up to 86. Each has its short grey line at
 * half its height, so a further coin needs both.
 */
export const coins: Scene = {
  behind: sparks,
  body: 'M46 98H82V110H46ZM46 86H82V98H46ZM46 74H82V86H46ZM46 62H82V74H46ZM94 98H130V110H94ZM94 86H130V98H94Z',
  details: 'M58 68H70M58 80H70M58 92H70M58 104H70M106 92H118M106 104H118',
  mark: [56, 120],
};

export const phone: Scene = {
  behind: sparks,
  body: 'M66 14H110A8 8 0 0 1 118 22V102A8 8 0 0 1 110 110H66A8 8 0 0 1 58 102V22A8 8 0 0 1 66 14ZM88 40V74M74 61L88 75L102 61',
  details: 'M82 98H94',
  mark: [64, 112],
};
