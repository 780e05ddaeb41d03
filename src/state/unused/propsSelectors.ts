import { number, optionalText, text, texts } from '@/state/access/propsSelectors';

// These selectors each return a single prop. Nothing in the app uses them.

export const requestIdFromPropsSelector = text('requestId');
export const processIdFromPropsSelector = text('processId');
export const sessionIdFromPropsSelector = text('sessionId');
export const optionalSessionIdFromPropsSelector = optionalText('sessionId');
export const notificationIdFromPropsSelector = text('notificationId');
export const recipeIdFromPropsSelector = text('recipeId');
export const guidedIdFromPropsSelector = text('guidedId');
export const indexFromPropsSelector = number('index');
export const cookingFuncIdFromPropsSelector = text('cookingFuncId');
export const nodeIdFromPropsSelector = text('nodeId');
export const nodeIdsFromPropsSelector = texts('nodeIds');
