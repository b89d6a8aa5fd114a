import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiService } from '#core/api.service';
import { AppSessionObject } from '#core/app-session-object';
import { Build } from '#core/build';

interface PlaceReply {
  readonly display_name?: string;
  readonly lat?: number | string;
  readonly lon?: number | string;
}

/** A place as forms have it. All fields are texts, "" for unknown ones. */
export interface Place {
  readonly address: string;
  readonly latitude: string;
  readonly longitude: string;
}

export const noPlace: Place = { address: '', latitude: '', longitude: '' };

/** The position on the map; undefined if the texts are none. */
export function positionOf({ latitude, longitude }: Place): [number, number] | undefined {
  const [lat, lon] = [latitude, longitude].map((text) => (text.trim() ? Number(text) : NaN));
  if (lat === undefined || lon === undefined) return undefined;
  return Math.abs(lat) <= 90 && Math.abs(lon) <= 180 ? [lat, lon] : undefined;
}

/** Requests to the map service, which finds places and their addresses. */
@Service()
export class Places {
  private readonly api = inject(ApiService);
  private readonly maps = inject(Build).maps;
  private readonly key =
    inject(AppSessionObject).readSettings('txtGoogleMapAPIKey').txtGoogleMapAPIKey;

  readonly credit = this.maps.credit;
  readonly tiles = this.maps.tilesUrl.replace('{key}', encodeURIComponent(this.key));

  /** Finds places, the best one first. */
  async find(text: string): Promise<readonly Place[]> {
    const found = await this.ask<readonly PlaceReply[] | null>(this.maps.searchUrl, { text });
    return (found ?? []).map(({ display_name = text, lat = '', lon = '' }) => ({
      address: display_name,
      latitude: String(lat),
      longitude: String(lon),
    }));
  }

  /** The address of a position; "" if it has none. */
  async nameOf(latitude: string, longitude: string): Promise<string> {
    const place = await this.ask<PlaceReply | null>(this.maps.nameUrl, { latitude, longitude });
    return place?.display_name ?? '';
  }

  private ask<Reply>(url: string, values: Readonly<Record<string, string>>): Promise<Reply> {
    const all: Readonly<Record<string, string>> = { ...values, key: this.key };
    const address = url.replace(/{(\w+)}/g, (_, name: string) =>
      encodeURIComponent(all[name] ?? ''),
    );
    return firstValueFrom(this.api.getExternal<Reply>(new URL(address, location.origin).href));
  }
}
