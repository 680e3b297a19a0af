import { inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { SbpService } from '../sbp.service';
import type { SbpSubExistedState } from '../sbp.types';

type Known = Pick<SbpSubExistedState, 'item' | 'data'> & Partial<SbpSubExistedState>;

/**
 * For screens that find the shop bound to an account already. Called where a component is created:
 * `readonly #openExisted = existedBinding();`. What the page needs beside `item` and `data` is asked for.
 */
export function existedBinding(): (known: Known) => Promise<boolean> {
  const alerts = inject(AlertsService);
  const loader = inject(LoaderControlService);
  const navigation = inject(NavigationService);
  const sbp = inject(SbpService);
  const here = untilLeft();

  const tokenOf = async ({ item, data }: Known): Promise<string> => {
    const binding = await sbp.findSubscriptionTokenByAccId(
      data.accId ?? '',
      item.sbpSubscriptionId,
      item.sbpLegalEntity,
    );
    if (!binding?.subscriptionToken) throw new Error('The account lists no binding of this shop');
    return binding.subscriptionToken;
  };

  return async (known) => {
    const { item, data } = known;
    const missing = Promise.all([known.initData ?? sbp.getSbpSubSettings(), known.subscriptionToken ?? tokenOf(known)]);
    try {
      const [initData, subscriptionToken] = await here(loader.during(missing));
      return await navigation.forward('sbp-sub-existed', { item, data, initData, subscriptionToken });
    } catch (error) {
      await alerts.showFailure(error);
      return false;
    }
  };
}
