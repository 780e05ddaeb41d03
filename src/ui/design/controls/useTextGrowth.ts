import { useWindowDimensions } from 'react-native';

/** How much larger than drawn the user wants texts to be; 1 at least. Limits in lines grow with it. */
export const useTextGrowth = (): number => Math.max(1, useWindowDimensions().fontScale);
