import type { Product } from '../products.types';

/** It spends from the account of its main card. */
export const isAdditional = ({ cardNumber, generalCardNumber }: Product): boolean => cardNumber !== generalCardNumber;
