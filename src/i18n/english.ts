import common from './resources/en/common.json';
import components from './resources/en/components.json';
import errors from './resources/en/errors.json';
import portal from './resources/en/portal.json';
import screens from './resources/en/screens.json';

export const english = { common, components, errors, portal, screens };
