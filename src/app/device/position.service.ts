import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Geolocation, type PermissionStatus } from '@capacitor/geolocation';

/** A place on the map, in degrees. */
export interface Point {
  lat: number;
  lng: number;
}

/** Why there is no position. Rejections carry it as `code`, with the numbers that browsers use. */
export enum PositionFailure {
  refused = 1,
  unavailable = 2,
  timeout = 3,
}

/** The customer's answer to the question whether the app may know the position while it is open. */
type LocationAuthorization = 'AUTHORIZED_WHEN_IN_USE' | 'DENIED_ONCE' | 'DENIED_ALWAYS' | 'NOT_REQUESTED';

const authorizations: Record<PermissionState | 'prompt-with-rationale', LocationAuthorization> = {
  granted: 'AUTHORIZED_WHEN_IN_USE',
  denied: 'DENIED_ALWAYS',
  prompt: 'NOT_REQUESTED',
  'prompt-with-rationale': 'DENIED_ONCE',
};

/** Android lets the customer give the approximate position only: then `location` alone says no. */
type Permissions = Pick<PermissionStatus, 'location'> & Partial<PermissionStatus>;

export function authorizationOf({ location, coarseLocation }: Permissions): LocationAuthorization {
  return authorizations[coarseLocation === 'granted' ? coarseLocation : location];
}

/** A browser's own, which needs no plugin to be loaded first. */
const browserGeolocation = {
  getCurrentPosition: (options: PositionOptions) =>
    new Promise<GeolocationPosition>((resolve, reject) =>
      navigator.geolocation.getCurrentPosition(resolve, reject, options),
    ),
  checkPermissions: async () => ({
    location: (await navigator.permissions.query({ name: 'geolocation' })).state,
  }),
};

/** Where the phone is, and whether the app may know. */
@Injectable({ providedIn: 'root' })
export class PositionService {
  private readonly geolocation = Capacitor.isNativePlatform() ? Geolocation : browserGeolocation;

  /**
   * As exact as the customer allows. One who was never asked is asked now. Rejects with `{ code:
   * PositionFailure }`.
   */
  async currentPosition(): Promise<Point> {
    try {
      const enableHighAccuracy = !Capacitor.isNativePlatform() || !(await isApproximateOnly());
      // A cold receiver takes its time, but nobody waits for a reading that never comes.
      const options = { enableHighAccuracy, maximumAge: 0, timeout: 60_000 };
      const { coords } = await this.geolocation.getCurrentPosition(options);
      return { lat: coords.latitude, lng: coords.longitude };
    } catch (reason) {
      throw { code: failureOf(reason) };
    }
  }

  /** Whether a position can be had: the phone's location is on and the app may use it. */
  async isLocationAvailable(): Promise<boolean> {
    return (await this.isLocationEnabled()) && (await this.authorization()) === 'AUTHORIZED_WHEN_IN_USE';
  }

  /** Whether the phone's location is switched on, for whichever app. */
  async isLocationEnabled(): Promise<boolean> {
    // Phones refuse to tell permissions while their location is off.
    return this.geolocation.checkPermissions().then(
      () => true,
      () => false,
    );
  }

  /** The customer said no. One who was never asked has not refused. */
  async isLocationRefused(): Promise<boolean> {
    return (await this.authorization()).startsWith('DENIED');
  }

  /** Asks the customer, if the phone still lets the app ask. */
  async requestLocationAuthorization(): Promise<LocationAuthorization> {
    if (Capacitor.isNativePlatform()) {
      return authorizationOf(await Geolocation.requestPermissions({ permissions: ['location'] }));
    }
    // A browser asks when a page reads the position.
    await this.currentPosition().catch(() => undefined);
    return this.authorization();
  }

  /** Asks the customer to switch the phone's location on. Rejects with `{ code: PositionFailure }` when refused. */
  async requestHighAccuracy(): Promise<void> {
    // The phone shows its own question when an exact reading finds the location off.
    await this.currentPosition();
  }

  /** Opens the app's own page in the phone's settings, where a refusal is taken back. A browser has none to open. */
  async openLocationSettings(): Promise<void> {
    if (!Capacitor.isNativePlatform()) return;
    const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings');
    await NativeSettings.open({
      optionAndroid: AndroidSettings.ApplicationDetails,
      optionIOS: IOSSettings.App,
    });
  }

  private async authorization(): Promise<LocationAuthorization> {
    const status = await this.geolocation.checkPermissions().catch(() => undefined);
    return status ? authorizationOf(status) : 'NOT_REQUESTED';
  }
}

/** Whether the customer gives his approximate position only. An exact reading would ask him again for the exact one. */
async function isApproximateOnly(): Promise<boolean> {
  const status = await Geolocation.checkPermissions().catch(() => undefined);
  return status?.coarseLocation === 'granted' && status.location !== 'granted';
}

function failureOf(reason: unknown): PositionFailure {
  const { code } = reason as { code?: number | string };
  if (typeof code === 'number') return code;
  if (code === 'OS-PLUG-GLOC-0003' || code === 'OS-PLUG-GLOC-0008') return PositionFailure.refused;
  if (code === 'OS-PLUG-GLOC-0010') return PositionFailure.timeout;
  return PositionFailure.unavailable;
}
