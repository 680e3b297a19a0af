import { isNativeBridgeAvailable } from '@app/platform/native';
import { isTruthy, listByType } from '../values';
import { plural } from '../words';

export class CommonUtils {
  static readonly isNativeBridgeAvailable = isNativeBridgeAvailable;
  static readonly isTruthy = isTruthy;
  static readonly getArray = listByType;
  static readonly declOfNum = plural;
}
