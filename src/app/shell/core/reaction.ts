/** In milliseconds: a finger that comes down this soon after a change was aimed at what stood there before. */
export const reaction = 400;
