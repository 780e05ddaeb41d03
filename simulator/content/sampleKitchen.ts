/*
 * Defines the sample user's three appliances and derives from them the short form that cooks and
 * notices use. The short forms are taken by position, so the order cooker, hub, oven must stay:
 * swapping two appliances would attach cooks to the wrong device.
 */
import type { Appliance } from '../services/appliances.ts';

/**
 * Spread first into each appliance, so a version written after it would win.
 */
const versions = { hw_version: '1.0', manifest_version: '1.3.0', esp_version: '1.3.0' };

/** The sample user's appliances. */
export const sampleAppliances: Appliance[] = [
  {
    ...versions,
    device_id: '5a3c0de1-7b52-4c1f-8e0a-91b7c2d4e001',
    model_number: 'TP21-6-WIFI',
    serial_number: 'TP21-0000002',
    name: 'Big Pot',
    signature: 'sample-cooker',
  },
  {
    ...versions,
    device_id: '5a3c0de1-7b52-4c1f-8e0a-91b7c2d4e002',
    model_number: 'TV12-4D-HUB',
    serial_number: 'TV12-0000002',
    name: 'Grill Quill',
    signature: 'sample-hub',
  },
  {
    ...versions,
    device_id: '5a3c0de1-7b52-4c1f-8e0a-91b7c2d4e003',
    model_number: 'TV11',
    serial_number: 'TV11-0000002',
    name: 'Mini Oven',
    signature: 'sample-oven',
  },
];

/** The appliances in the format of history entries. */
export const [cooker, hub, oven] = sampleAppliances.map(({ device_id, name }) => ({
  device_id,
  device_name: name,
}));
