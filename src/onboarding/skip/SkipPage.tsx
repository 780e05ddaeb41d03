import { removeGreetingComma } from '@/base/names';
import { useAppSelector } from '@/state/access/hooks';
import { userSelector } from '@/state/auth/selectors';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ViewWrapper, type ViewWrapperProps } from '@/ui/shared/screen/ViewWrapper';
import { getGreetingName } from './greetingName';

interface SkipPageProps {
  getTitle: (firstName: string) => string;
  text: string;
  footer: ViewWrapperProps['footer'];
}

/** Tells users who skip a step when they can do it later. */
export function SkipPage({ getTitle, text, footer }: SkipPageProps) {
  const { first_name } = useAppSelector(userSelector);
  const styles = useStyles();
  const title = removeGreetingComma(getTitle(getGreetingName(first_name)));
  return (
    <ViewWrapper
      navBar={<NavBar leftComponent="backButton" hasBorderBottom={false} />}
      title={{ label: title, color: 'warning' }}
      footer={footer}
    >
      <Typography variant="subhead1" color="neutral" style={styles.text}>
        {text}
      </Typography>
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ text: { marginBottom: spacing.m } }));
