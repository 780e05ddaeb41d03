/*
 * Manages who owns the appliances and probes, and serves the catalogue and firmware data around
 * them. Handlers read a whole record, check it and put back a changed copy, so a field that isn't
 * copied is lost on purpose or by mistake. The owner field decides what a caller may see and
 * change. Whether an appliance is connected comes from the simulated kitchen and not from the
 * stored record.
 */
import type { Cloud } from '../cloud.ts';
import {
  actions,
  actionValues,
  categories,
  featureCompatibilities,
  listNotificationCategories,
  models,
} from '../content/deviceCatalogue.ts';
import { HttpError } from '../frame/http.ts';
import { expandMediaPaths } from '../frame/media.ts';
import { route } from '../frame/rest.ts';
import type { Caller } from '../identity/tokens.ts';
import { type Appliance, appliancesOf, findAppliance, newestFirmware, probesOf } from './appliances.ts';
import { changeFirmwareUpdate, firmwareUpdateOf } from './firmwareUpdates.ts';

function getOwnAppliance(cloud: Cloud, deviceId: string, caller: Caller): Appliance {
  const appliance = findAppliance(cloud, deviceId);
  // An appliance without an owner is refused too, because undefined differs from every account id.
  // Unknown ids have already ended in a 404 above.
  if (appliance.owner !== caller.account.id) {
    throw new HttpError(403, 'Forbidden', 'This appliance belongs to somebody else');
  }
  return appliance;
}

/** Returns an appliance's record without the fields that the app must not receive. */
const asUserDevice = ({ signature: _signature, owner: _owner, lastOwner: _last, ...device }: Appliance) =>
  device;

/**
 * An appliance that isn't in the kitchen at all counts as disconnected.
 */
const isConnected = (cloud: Cloud, deviceId: string) =>
  cloud.kitchen.all().some((appliance) => appliance.id === deviceId && appliance.isConnected);

/**
 * Without a type, the whole list is returned.
 */
const byType = <Item extends { type: string }>(items: Item[], type: string | undefined) =>
  items.filter((item) => type === undefined || item.type === type);

export const devices = [
  route({
    method: 'GET',
    path: '/devices',
    auth: 'bearer',
    query: { hidden: 'boolean?', device_id: 'text?' },
    handle: ({ query, caller }, cloud) =>
      appliancesOf(cloud)
        .all()
        .filter(({ owner }) => owner === caller.account.id)
        // Return nothing if the app asks for hidden appliances, because there are none here.
        .filter(({ device_id }) => !query.hidden && [undefined, device_id].includes(query.device_id))
        .map(asUserDevice),
  }),
  route({
    method: 'PATCH',
    path: '/devices/{device_id}',
    auth: 'bearer',
    body: { name: 'text' },
    // The ownership check runs while the new record is being built, so a refused rename stores
    // nothing. The body comes last in order to replace the old name.
    handle: ({ params, body, caller }, cloud) =>
      asUserDevice(appliancesOf(cloud).put({ ...getOwnAppliance(cloud, params.device_id, caller), ...body })),
  }),
  route({
    method: 'GET',
    path: '/devices-status/{device_id}',
    auth: 'bearer',
    handle({ params, caller }, cloud) {
      const { owner } = findAppliance(cloud, params.device_id);
      // Both are false if somebody else owns the appliance. They are never both true.
      return { is_available: owner === undefined, is_owner: owner === caller.account.id };
    },
  }),
  route({
    method: 'POST',
    path: '/register',
    auth: 'bearer',
    body: { device_id: 'text', signature: 'text', factory_reset: 'boolean' },
    handle({ body, caller }, cloud) {
      const appliance = findAppliance(cloud, body.device_id);
      // An appliance is free if it has no owner or already belongs to the caller, so registering
      // twice works. A factory reset overrides any other owner, but the signature must match in
      // every case.
      const isFree = body.factory_reset || [undefined, caller.account.id].includes(appliance.owner);
      if (appliance.signature !== body.signature || !isFree) {
        throw new HttpError(
          403,
          'Forbidden',
          'The appliance belongs to somebody else, or the signature is wrong',
        );
      }
      // With a new owner, the appliance stops using the last owner's topics, so that field must
      // go.
      const { lastOwner: _lastOwner, ...known } = appliance;
      return asUserDevice(appliancesOf(cloud).put({ ...known, owner: caller.account.id }));
    },
  }),
  route({
    method: 'POST',
    path: '/deregister',
    auth: 'bearer',
    body: { device_id: 'text' },
    handle({ body, caller }, cloud) {
      // The owner moves to `lastOwner`, and the record is left without an owner, which makes it
      // available again. The name is dropped so that the next owner doesn't inherit it.
      const { owner: lastOwner, name: _name, ...appliance } = getOwnAppliance(cloud, body.device_id, caller);
      appliancesOf(cloud).put({ ...appliance, lastOwner });
    },
  }),
  route({
    method: 'POST',
    path: '/activate-warranty',
    auth: 'bearer',
    body: { device_id: 'text', signature: 'text?' },
    handle({ body, caller }, cloud) {
      const appliance = getOwnAppliance(cloud, body.device_id, caller);
      // Only the first activation sets the time. Repeated calls keep it, so they can't prolong a
      // warranty.
      const first_connected_at = appliance.first_connected_at ?? new Date(cloud.now()).toISOString();
      appliancesOf(cloud).put({ ...appliance, first_connected_at });
    },
  }),
  route({
    method: 'GET',
    path: '/iot-thing-search-index',
    auth: 'bearer',
    query: { device_ids: 'text?' },
    handle({ query }, cloud) {
      // Without ids this gives one empty string, which matches no appliance, so the answer is
      // empty. Results follow the order of the records, not that of the request.
      const requestedIds = (query.device_ids ?? '').split(',');
      return appliancesOf(cloud)
        .all()
        .filter(({ device_id }) => requestedIds.includes(device_id))
        .map(({ device_id }) => ({ device_id, connected: isConnected(cloud, device_id) }));
    },
  }),

  route({
    method: 'GET',
    path: '/categories',
    auth: 'none',
    query: { type: ['appliance', 'accessory', undefined] },
    handle: ({ query }, cloud) => expandMediaPaths(cloud.url, byType(categories, query.type)),
  }),
  route({
    method: 'GET',
    path: '/models',
    auth: 'none',
    query: { type: ['appliance', 'accessory', undefined] },
    handle: ({ query }, cloud) => expandMediaPaths(cloud.url, byType(models, query.type)),
  }),
  route({
    method: 'GET',
    path: '/feature-compatibilities',
    auth: 'none',
    handle: () => featureCompatibilities,
  }),
  route({
    method: 'GET',
    path: '/notification-categories',
    auth: 'none',
    handle: ({ isFrench }) => listNotificationCategories(isFrench),
  }),
  route({ method: 'GET', path: '/actions', auth: 'none', handle: () => actions }),
  route({ method: 'GET', path: '/properties', auth: 'none', handle: () => actionValues }),

  route({
    method: 'GET',
    path: '/check-for-updates',
    auth: 'none',
    query: {
      model_number: 'text?',
      manifest_version: 'text?',
      generation: 'text?',
      hw_version: 'text?',
      esp_version: 'text?',
      msp_version: 'text?',
    },
    handle({ query: { model_number, manifest_version } }) {
      const isKnown = models.some((model) => model.model_number === model_number);
      // The versions are only tested for being different, not for which is higher: 1.2.0 against
      // 1.3.0 reports an update, and so does a known model that sends no version. An unknown model
      // never gets one.
      const has_new_update = isKnown && manifest_version !== newestFirmware.version;
      return { has_new_update, manifest: has_new_update ? newestFirmware : {} };
    },
  }),
  route({
    method: 'GET',
    path: '/ota-status/{device_id}',
    auth: 'none',
    handle: ({ params }, cloud) => firmwareUpdateOf(cloud, params.device_id),
  }),
  route({
    method: 'PUT',
    path: '/ota-status/{device_id}',
    auth: 'none',
    body: { ota_status: 'number?', is_new: 'boolean?' },
    // PUT describes a fresh update: it starts now and has no end. `is_new` comes after the body so
    // that the default also holds if the body leaves it out. PATCH below passes on just the body
    // and so adds no times.
    handle: ({ params, body }, cloud) =>
      changeFirmwareUpdate(cloud, params.device_id, {
        started_at: new Date(cloud.now()).toISOString(),
        ended_at: null,
        ...body,
        is_new: body.is_new ?? true,
      }),
  }),
  route({
    method: 'PATCH',
    path: '/ota-status/{device_id}',
    auth: 'none',
    body: { ota_status: 'number?', is_new: 'boolean?' },
    handle: ({ params, body }, cloud) => changeFirmwareUpdate(cloud, params.device_id, body),
  }),
];

/**
 * Shared by the probe lookups. The undefined entry makes the parameter optional.
 */
const withAppearance = { include_dependencies: ['appearance', undefined] } as const;

function showProbe(cloud: Cloud, key: 'bluetooth_address' | 'serial_number', value: string, more?: string) {
  // Case is ignored on both sides, so C0:FF:EE finds c0:ff:ee in an address.
  const probe = probesOf(cloud)
    .all()
    .find((candidate) => candidate[key].toLowerCase() === value.toLowerCase());
  if (!probe) throw new HttpError(404, 'NotFound', 'There is no such probe');
  // The owner and the hub stay internal. The appearance is included only if the caller asked for
  // it.
  const { owner: _owner, hub: _hub, appearance, ...shown } = probe;
  return more ? { ...shown, appearance } : shown;
}

export const probes = [
  route({
    method: 'GET',
    path: '/probes-by-address/{bluetooth_address}',
    auth: 'none',
    query: withAppearance,
    handle: ({ params, query }, cloud) =>
      showProbe(cloud, 'bluetooth_address', params.bluetooth_address, query.include_dependencies),
  }),
  route({
    method: 'GET',
    path: '/probes-by-serial-number/{serial_number}',
    auth: 'none',
    query: withAppearance,
    handle: ({ params, query }, cloud) =>
      showProbe(cloud, 'serial_number', params.serial_number, query.include_dependencies),
  }),
  route({
    method: 'GET',
    path: '/probes',
    auth: 'bearer',
    query: { serial_number: 'text', ...withAppearance },
    // The answer is a list with exactly one probe; an unknown serial number gives a 404 instead of
    // an empty list.
    handle: ({ query }, cloud) => [
      showProbe(cloud, 'serial_number', query.serial_number, query.include_dependencies),
    ],
  }),
  route({
    method: 'POST',
    path: '/probes-register',
    auth: 'bearer',
    body: { serial_number: 'text' },
    handle({ body, caller }, cloud) {
      // This lookup supplies the 404 and the id. Its result lacks the hub and the appearance, so
      // the full record is fetched again below; storing the shortened one would lose those fields.
      const { probe_id } = showProbe(cloud, 'serial_number', body.serial_number);
      const probe = probesOf(cloud)
        .all()
        .find((candidate) => candidate.probe_id === probe_id);
      if (probe) probesOf(cloud).put({ ...probe, owner: caller.account.id });
      return { probe_id };
    },
  }),
  route({
    method: 'PATCH',
    path: '/probes/{probe_id}',
    auth: 'bearer',
    body: { name: 'text' },
    handle({ params, body, caller }, cloud) {
      const probe = probesOf(cloud)
        .all()
        .find(({ probe_id }) => probe_id === params.probe_id);
      if (!probe) throw new HttpError(404, 'NotFound', 'There is no such probe');
      // A probe without an owner passes, and renaming it makes the caller its owner.
      if (probe.owner && probe.owner !== caller.account.id) throw new HttpError(403, 'Forbidden');
      probesOf(cloud).put({ ...probe, ...body, owner: caller.account.id });
    },
  }),
];
