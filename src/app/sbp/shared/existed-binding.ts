import { inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import type { SbpLinkPayInfo } from '@app/accounts/products.types';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { SbpService } from '../sbp.service';
import type { SbpSubExistedState } from '../sbp.types';

type Known = Pick<SbpSubExistedState, 'item' | 'data'> & Partial<Pick<SbpSubExistedState, 'initData'>>;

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

  const bindingOf = async ({ item, data }: Known): Promise<SbpLinkPayInfo> => {
    const { subscriptionToken: known, maxAmount } = item;
    if (known) {
      if (maxAmount) return item;
      // The answer to a shop's link may name the binding, and not its maximum.
      return (await sbp.getSbpSubList()).find(({ subscriptionToken }) => subscriptionToken === known) ?? item;
    }
    const binding = await sbp.findSubscriptionTokenByAccId(
      data.accId ?? '',
      item.sbpSubscriptionId,
      item.sbpLegalEntity,
    );
    if (!binding?.subscriptionToken) throw new Error('The account lists no binding of this shop');
    return binding;
  };

  return async (known) => {
    const { item, data } = known;
    const missing = Promise.all([known.initData ?? sbp.getSbpSubSettings(), bindingOf(known)]);
    try {
      const [initData, binding] = await here(loader.during(missing));
      const { subscriptionToken = '', subscriptionName, maxAmount } = binding;
      // A change without them would take the customer's own limit and name from the binding.
      return await navigation.forward('sbp-sub-existed', {
        item: { ...item, subscriptionName },
        data: { ...data, maxAmount: data.maxAmount || maxAmount },
        initData,
        subscriptionToken,
      });
    } catch (error) {
      await alerts.showFailure(error);
      return false;
    }
  };
}
