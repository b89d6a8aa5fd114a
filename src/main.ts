import { bootstrapApplication } from '@angular/platform-browser';
import { Device } from '#core/device/device';
import { loadDevice } from '#core/device/load-device';
import { AppComponent } from './app/app.component';
import { appConfig } from './app/app.config';

loadDevice()
  .then((device) =>
    bootstrapApplication(AppComponent, {
      providers: [...appConfig.providers, { provide: Device, useValue: device }],
    }),
  )
  .catch((error: unknown) => {
    console.error(error);
    document.body.classList.add('not-started'); // the start page offers another try
  });
