import type { ViewStyle } from 'react-native';

/** Lets browsers move the view without redrawing it or what is below it. Phones always do this. */
export const separateLayerStyle = { willChange: 'transform' } as ViewStyle;
