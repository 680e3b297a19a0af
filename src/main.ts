import { bootstrapApplication } from '@angular/platform-browser';
import { AppComponent } from '@app/shell/app.component';
import { appConfig } from '@app/app.config';
import { keyboard } from '@app/platform/keyboard';
import { fixPageScale } from '@app/platform/page-scale';
import { environment } from '@env';

async function start(): Promise<void> {
  fixPageScale();
  keyboard.announce();
  await environment.playPhone?.();
  await bootstrapApplication(AppComponent, appConfig);
}

start().catch((error: unknown) => console.error(error));
