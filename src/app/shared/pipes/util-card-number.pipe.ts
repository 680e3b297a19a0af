export { CardNumberPipe as UtilCardNumberPipe } from './card-number.pipe';
