/** Each reads one member of a selector's props: the inputs that memoized selectors of every slice share. */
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

// Ids may be missing while a screen waits for its record, but must not be forgotten.
const text = required<string | undefined>();
const number = required<number | undefined>();
const texts = required<readonly string[]>();
const optionalText = optional<string>();

export const deviceIdFromPropsSelector = text('deviceId');
export const OptionalSubDeviceIdFromPropsSelector = optionalText('subDeviceId');
export const modelNumberFromPropsSelector = text('modelNumber');
export const modelNumberListFromPropsSelector = texts('modelNumberList');
export const deviceCategoryIdFromPropsSelector = text('deviceCategoryId');
export const shortCodeFromPropsSelector = text('shortCode');
export const recordedDataIdFromPropsSelector = text('recordedDataId');
export const requestIdFromPropsSelector = text('requestId');
export const processIdFromPropsSelector = text('processId');
export const sessionIdFromPropsSelector = text('sessionId');
export const optionalSessionIdFromPropsSelector = optionalText('sessionId');
export const probeAddressFromPropsSelector = text('probeAddress');
export const notificationCategoryFromPropsSelector = number('notificationCategory');
export const notificationCategoryTextFromPropsSelector = text('notificationCategoryText');
export const notificationIdFromPropsSelector = text('notificationId');
export const recipeIdFromPropsSelector = text('recipeId');
export const guidedIdFromPropsSelector = text('guidedId');
export const indexFromPropsSelector = number('index');
export const cookingFuncIdFromPropsSelector = text('cookingFuncId');
export const nodeIdFromPropsSelector = text('nodeId');
export const nodeIdsFromPropsSelector = texts('nodeIds');
export const commentIdFromPropsSelector = text('commentId');
export const localMediaPathFromPropsSelector = text('localMediaPath');
