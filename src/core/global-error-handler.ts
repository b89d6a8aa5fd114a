import { type ErrorHandler, Service } from '@angular/core';

/** Takes down what went wrong, and where. It never fails itself. */
@Service()
export class GlobalErrorHandler implements ErrorHandler {
  handleError(error: unknown): void {
    console.error(error);
  }

  logError(
    error: unknown,
    module: string,
    component: string,
    operation: string,
    address: string,
  ): void {
    console.error(`${module}/${component}.${operation} at ${address}:`, error);
  }
}
