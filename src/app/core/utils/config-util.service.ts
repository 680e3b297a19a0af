import { Injectable } from '@angular/core';
import { unescapeUnicode } from './text';
import { listByType } from './values';
import { parseXMLresponse } from './xml';

/** The tools that the form engine and the references share with the bank's other apps. */
@Injectable({ providedIn: 'root' })
export class ConfigUtilService {
  /** Where the form engine's pictures lie. Nobody sets it in this app. */
  adminConfig?: { readonly data?: { readonly host?: string } };

  readonly getArray = listByType;
  readonly unescapeUnicode = unescapeUnicode;
  readonly parseXMLresponse = parseXMLresponse;
}
