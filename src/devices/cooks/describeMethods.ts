import { i18n } from '@/i18n/i18n';

/** Lists the cooking functions of an oven's cook in their order: "Air Fry + Bake". */
export const describeMethods = (methods: readonly { cooking_method?: string }[]): string =>
  methods.map(({ cooking_method: method }) => (method ? i18n.t(`ovenMethod.${method}`) : '')).join(' + ');
