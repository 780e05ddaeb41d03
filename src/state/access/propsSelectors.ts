/** Selectors of single props, as inputs for the memoized selectors of all slices. */
function required<Value>() {
  return <Name extends string>(name: Name) =>
    (_state: unknown, props: Record<Name, Value>): Value =>
      props[name];
}

function optional<Value>() {
  return <Name extends string>(name: Name) =>
    (_state: unknown, props: Partial<Record<Name, Value>>): Value | undefined =>
      props[name];
}

// Ids may be undefined while a screen waits for its record, but the prop itself is required.
export const text = required<string | undefined>();
export const number = required<number | undefined>();
export const texts = required<readonly string[]>();
export const optionalText = optional<string>();

export const deviceIdFromPropsSelector = text('deviceId');
export const OptionalSubDeviceIdFromPropsSelector = optionalText('subDeviceId');
export const modelNumberFromPropsSelector = text('modelNumber');
export const modelNumberListFromPropsSelector = texts('modelNumberList');
export const deviceCategoryIdFromPropsSelector = text('deviceCategoryId');
export const shortCodeFromPropsSelector = text('shortCode');
export const recordedDataIdFromPropsSelector = text('recordedDataId');
export const probeAddressFromPropsSelector = text('probeAddress');
export const notificationCategoryFromPropsSelector = number('notificationCategory');
export const notificationCategoryTextFromPropsSelector = text('notificationCategoryText');
export const commentIdFromPropsSelector = text('commentId');
export const localMediaPathFromPropsSelector = text('localMediaPath');
