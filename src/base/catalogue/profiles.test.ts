/*
 * Guards the tables that tie each appliance category to its models, cloud topics and Bluetooth
 * characteristics. Fixed counts reveal an entry that was lost or added by accident, and a round
 * trip through both characteristic maps shows that received values get back the name they are
 * requested by. The last test pins the two forms of UUID.
 */
import { expect, test } from 'vitest';
import { actionToCharacteristic, CATEGORIES, characteristicToAction, subscribers } from './profiles';

const SYSTEM = '9C6F00FC-0420-41C1-BD98-7A015C45DC5A';

// After the id come the numbers of models, distinct topics, names and characteristics. Topics
// include the two presence topics, so the hub's 6 are 4 of its own plus 2.
test.each([
  ['dehydrator', '1', 1, 3, 45, 45],
  ['cooker', '2', 1, 3, 45, 45],
  ['thermometer hub', '3', 12, 6, 42, 42],
  // The oven has two more names than characteristics, because two texts share theirs with commands.
  ['oven', '4', 1, 5, 32, 30],
])('the profile of the %s is complete', (_, id, models, topics, names, characteristics) => {
  const { order, types = {} } = CATEGORIES[id] ?? {};
  expect(order).toBe(Number(id));
  expect(Object.keys(types)).toHaveLength(models);
  for (const [model, entry] of Object.entries(types)) {
    expect(entry).toMatchObject({ category_id: id, type: model, device: { model_number: model } });
  }
  // The set drops duplicates, so a topic listed twice can't hide a missing one.
  expect(new Set(subscribers[id]).size).toBe(topics);
  expect(Object.keys(actionToCharacteristic[id] ?? {})).toHaveLength(names);
  expect(
    Object.values(characteristicToAction[id] ?? {}).flatMap((names) => Object.keys(names ?? {})),
  ).toHaveLength(characteristics);
});

test('a value received from a characteristic has the name under which the app requests it', () => {
  for (const [id, map] of Object.entries(actionToCharacteristic)) {
    for (const [name, spec] of Object.entries(map ?? {})) {
      const { service_uuid = '', characteristic_uuid = '' } = spec ?? {};
      const found = characteristicToAction[id]?.[service_uuid]?.[characteristic_uuid];
      // Two oven names share a characteristic with a command, and the reverse map holds one name
      // per characteristic. The command's name must win there.
      if (id === '4' && name.startsWith('system_command_')) {
        expect(found).toBe(name.endsWith('request') ? 'factory_reset' : 'reboot_device');
      } else {
        expect(found).toBe(name);
      }
    }
  }
});

// For the hub, "F050" replaces the "00FC" in the service's UUID. The cooker uses the short ids
// unchanged.
test('the maker’s own characteristics have their id in the UUID of their service', () => {
  expect(actionToCharacteristic['3']?.cloud_status).toMatchObject({
    service_uuid: SYSTEM,
    characteristic_uuid: '9C6FF050-0420-41C1-BD98-7A015C45DC5A',
  });
  expect(actionToCharacteristic['2']?.cloud_status).toMatchObject({
    service_uuid: '00FF',
    characteristic_uuid: 'F050',
  });
});
