import { type EnvironmentProviders, inject, provideAppInitializer } from '@angular/core';
import { IconSpriteService } from '@app/shared/components/svg-icon/icon-sprite.service';

const firstPageTimeoutMs = 300;

/** The icons and the font are there before the first page, which would otherwise change its look when they come. */
export function provideFirstFrame(): EnvironmentProviders {
  return provideAppInitializer(async () => {
    const iconsAndFont = [inject(IconSpriteService).place(), document.fonts.load('1em "Onest Variable"', 'б1')];
    await Promise.race([
      Promise.allSettled(iconsAndFont),
      new Promise((resolve) => setTimeout(resolve, firstPageTimeoutMs)),
    ]);
  });
}
