import type { Routes } from '@angular/router';
import * as signIn from '#features/sign-in/sign-in.routes';

export const routes: Routes = [...signIn.entryRoutes];
