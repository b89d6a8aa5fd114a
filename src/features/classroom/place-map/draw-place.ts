import { circle, control, divIcon, map, marker, tileLayer } from 'leaflet';
import type { Say } from '#core/say';
import type { Places } from './places';

/** A map with a pin and a circle around it. */
export interface DrawnPlace {
  show(at: [number, number], meters: number): void;
  remove(): void;
}

/** Draws a map without a pin. `moved` is called when the user has dragged the pin. */
export function drawPlace(
  room: HTMLElement,
  { credit, tiles }: Pick<Places, 'credit' | 'tiles'>,
  say: Say,
  moved: (latitude: number, longitude: number) => void,
): DrawnPlace {
  const view = map(room, { zoomControl: false });
  control.zoom({ zoomInTitle: say('ZOOM_IN'), zoomOutTitle: say('ZOOM_OUT') }).addTo(view);
  view.attributionControl.setPrefix(false);
  tileLayer(tiles, { attribution: credit }).addTo(view);
  const area = circle([0, 0], { radius: 0, className: 'place-area' });
  const text = say('Hey, We are here');
  const icon = divIcon({
    className: 'place-pin',
    iconSize: [24, 24],
    iconAnchor: [12, 28],
    popupAnchor: [0, -28], // else the text would cover the pin, so that it couldn't be dragged
  });
  const pin = marker([0, 0], { draggable: true, icon });
  pin.bindPopup(text, { closeButton: false });
  pin.on('drag', () => area.setLatLng(pin.getLatLng()));
  pin.on('dragend', () => {
    const { lat, lng } = pin.getLatLng();
    moved(lat, lng);
  });
  return {
    show(at, meters) {
      const isNew = !view.hasLayer(pin);
      area.setLatLng(at).setRadius(meters);
      if (!isNew && pin.getLatLng().equals(at)) return;
      pin.setLatLng(at);
      view.setView(at, 16);
      if (!isNew) return;
      area.addTo(view);
      pin.addTo(view).openPopup();
      pin.getElement()?.setAttribute('aria-label', text);
    },
    remove: () => view.remove(),
  };
}
