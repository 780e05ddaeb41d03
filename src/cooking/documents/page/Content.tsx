import { View } from 'react-native';
import { BottomContent } from './BottomContent';
import { StepPager } from './StepPager';
import { TopContent } from './TopContent';

/** The recipe's steps as pages, each as large as the screen. */
export const Content = ({ footerHeight }: { footerHeight: number }) => (
  <StepPager
    renderStep={(step, stepProps) => (
      <View style={{ flex: 1 }}>
        <TopContent />
        <BottomContent step={step} footerHeight={footerHeight} {...stepProps} />
      </View>
    )}
  />
);
