import { type EnvironmentProviders, inject, provideAppInitializer } from '@angular/core';
import { IconSpriteService } from '@app/shared/components/svg-icon/icon-sprite.service';

/** In ms: on a slow network the first page doesn't wait any longer. */
const patience = 300;

/** The icons and the font are there before the first page, which would otherwise change its look when they come. */
export function provideFirstFrame(): EnvironmentProviders {
  return provideAppInitializer(async () => {
    const looks = [inject(IconSpriteService).place(), document.fonts.load('1em "Onest Variable"', 'б1')];
    await Promise.race([Promise.allSettled(looks), new Promise((resolve) => setTimeout(resolve, patience))]);
  });
}
