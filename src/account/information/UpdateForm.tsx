import type { ReactNode } from 'react';
import { View } from 'react-native';
import { MainButton } from '@/account/MainButton';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { IconContentCard } from '@/ui/shared/cards/IconContentCard';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';

interface Props {
  title: string;
  children: ReactNode;
  /** Text below the fields. */
  note?: string;
  /** Error message above the button. */
  error?: string;
  button: string;
  isValid: boolean;
  isLoading: boolean;
  onSubmit: () => void;
  /** Called by the back button. By default the button goes back one screen. */
  onBack?: () => void;
}

/** Layout of the screens that change a detail of the account. */
export function UpdateForm({
  title,
  children,
  note,
  error,
  button,
  isValid,
  isLoading,
  onSubmit,
  onBack,
}: Props) {
  const styles = useStyles();
  return (
    <ViewWrapper
      navBar={<NavBar title={title} leftComponent="backButton" onBackButtonPress={onBack} />}
      error={error}
      errorPosition="bottom"
      errorColor="textDestructionPrimary"
      footer={[
        <MainButton key="submit" isLoading={isLoading} disabled={!isValid || isLoading} onPress={onSubmit}>
          {button}
        </MainButton>,
      ]}
    >
      <View style={styles.content}>
        {children}
        {note ? <IconContentCard icon="infoSquare" content={note} /> : null}
      </View>
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  content: { gap: spacing.sm, paddingTop: spacing.sm },
}));
