/*
 * Measures how far the device is from a target along the earth's surface, and compares that with
 * the range in the domain's settings.
 */
import { inject, Service } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';

export interface Place {
  readonly latitude: number;
  readonly longitude: number;
}

const earthRadius = 6371; // kilometres

/** Checks whether the phone is near a place. */
@Service()
export class GeofenceCheckService {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly device = inject(Device);

  /** Compares the phone's position with a place. Fails if the phone doesn't tell its position. */
  async checkUserlocation(target: Place): Promise<'out of range' | 'within range'> {
    const [setting] = await this.appSessionObject.getDomainSetting('txtGeofencingRange');
    const distance = this.distance(await this.device.position(), target);
    // The distance is in kilometres and the setting in metres, so "100" becomes 0.1. An empty
    // setting counts as 0, which accepts only the exact spot. A text that is no number becomes
    // NaN, and as no comparison with NaN holds, the answer is 'out of range'.
    return distance <= Number(setting.SwitchValue) / 1000 ? 'within range' : 'out of range';
  }

  deg2rad(degrees: number): number {
    return (degrees * Math.PI) / 180;
  }

  private distance(here: Place, target: Place): number {
    const latitude = this.deg2rad(here.latitude - target.latitude);
    const longitude = this.deg2rad(here.longitude - target.longitude);
    const a =
      Math.sin(latitude / 2) ** 2 +
      Math.cos(this.deg2rad(target.latitude)) *
        Math.cos(this.deg2rad(here.latitude)) *
        Math.sin(longitude / 2) ** 2;
    return earthRadius * 2 * Math.atan2(Math.sqrt(a), Math.sqrt(1 - a));
  }
}
