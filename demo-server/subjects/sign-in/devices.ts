import { perTenant, perWorld } from '#demo-server/memory';
import type { Call, Subject } from '#demo-server/world';
import { type DeviceInfoRecord, type DeviceValidity, logging } from '#protocol/event-log';
import { environment } from '#protocol/environment';
import { common, type VersionCheck } from '#protocol/tenant-settings/paths';

/** The users' sign-ins and sign-outs by device, newest last. */
export const devicesOf = perTenant((): DeviceInfoRecord[] => []);

/** The newest version of the client, and the oldest that still works. */
export const versionsOf = perWorld(() => ({ newest: environment.version, oldest: '8.0.0' }));

/** Whether a device's session is valid. It is until the device reports a sign-out. */
function validity({ tenant, account, query }: Call): DeviceValidity {
  const known = devicesOf(tenant).findLast(
    (device) =>
      device.Device_UdId === query.get('Device_UdId') &&
      Number(device.User_Id) === account?.person.id,
  );
  return {
    IsValidDevice: known?.Flag === 'LOGOUT' ? 0 : 1,
    IsActiveUser: account?.state === 'active' ? 1 : 0,
  };
}

/** Compares versions by their numbers: "9.10.0" is newer than "9.9.1". */
function isOlder(version: string, other: string): boolean {
  return version.localeCompare(other, 'en', { numeric: true }) < 0;
}

function checkVersion({ world, query }: Call): VersionCheck {
  const { newest, oldest } = versionsOf(world);
  const version = query.get('VersionCode') || newest;
  const isOldVersion = isOlder(version, newest);
  return {
    isOldVersion,
    promptToUser: isOldVersion,
    mandatoryUpdate: isOlder(version, oldest),
    releaseNote: isOldVersion ? `Version ${newest} is here. Yours is ${version}.` : '',
  };
}

export const devices: Subject = {
  visitors: {
    [`GET ${common.appVersionValidity}`]: checkVersion,
    // Open to deactivated users, too, so that their client hears of it.
    [`GET ${common.deviceValidity}`]: validity,
  },
  users: {
    [`POST ${logging.setDeviceInfo.replace(/\?.*/, '')}`]: ({ tenant, body }) => {
      devicesOf(tenant).push(body as DeviceInfoRecord);
      return 'SUCCESS';
    },
  },
};
