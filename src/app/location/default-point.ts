import type { Point } from '../device/position.service';

/** Where maps open for a phone that doesn't tell its position: São Luís. */
export const defaultPoint: Point = { lat: -2.5159405, lng: -44.2462581 };
