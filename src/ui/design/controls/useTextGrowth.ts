import { useWindowDimensions } from 'react-native';

/** How much larger than drawn the user wants texts to be; 1 at least. Limits in lines grow with it. */
export const useTextGrowth = (): number => Math.max(1, useWindowDimensions().fontScale);

/** Whether texts are so large that what stands side by side needs a line of its own. */
export const useHasLargeTexts = (): boolean => useTextGrowth() > 1.3;
