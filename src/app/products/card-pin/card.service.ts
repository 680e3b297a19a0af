import { inject, Injectable } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import type { CreatedDocument } from '@app/core/confirm/confirm.types';
import { query } from '@app/core/utils/query';
import { DocumentSettingsService } from '@app/documents/document-settings.service';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import type { DocSettingsMap } from '@app/documents/documents.types';

const request = 'request_change_pin_code';

/** The PIN with which a card pays and draws money. */
@Injectable({ providedIn: 'root' })
export class CardService {
  readonly #api = inject(ApiService);
  readonly #settings = inject(DocumentSettingsService);

  async getCardPinChangeSettings(): Promise<DocSettingsMap> {
    const answer = await this.#api.get<{ docSettings?: DocSetting | DocSetting[] } | null>(
      `rest/personal/request/card/${request}/info/setup`,
    );
    return this.#settings.parseDocSettings(answer?.docSettings);
  }

  changeCardPin({ cardId, pinValue }: { cardId: string; pinValue: string }): Promise<CreatedDocument> {
    return this.#api.post(`rest/personal/request/card/v2/${request}`, btoa(`${cardId}:${pinValue}`));
  }

  /** What became of a confirmed change. */
  requestCardPinChangeDocStatus(id: string): Promise<{ response_message?: string } | null> {
    return this.#api.get(`rest/personal/kalvord/request/card/${request}/status?${query({ id })}`);
  }
}
