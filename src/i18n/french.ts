import common from './resources/fr-CA/common.json';
import components from './resources/fr-CA/components.json';
import errors from './resources/fr-CA/errors.json';
import portal from './resources/fr-CA/portal.json';
import screens from './resources/fr-CA/screens.json';

export const french = { common, components, errors, portal, screens };
