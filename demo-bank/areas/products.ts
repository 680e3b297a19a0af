import type { Area } from '../core/area.ts';

/** The list of products and what the app reads about one. */
export const products: Area = () => {};
