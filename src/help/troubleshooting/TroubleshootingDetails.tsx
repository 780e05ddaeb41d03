/*
 * Shows the solutions of one problem, each with its issue if it has one. The problem itself comes
 * with the route, so its title is available at once, while the solutions are loaded by its id and
 * kept under that id in the Help slice. `FetchDataWrapper` gets the state of that request, a
 * function to load it and a loader that resembles the finished page.
 */
import { Fragment, memo } from 'react';
import { ScrollView, View } from 'react-native';
import { useLoadMissingEntry } from '@/help/service/useLoadMissingEntry';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { TroubleshootingItem } from '@/state/help/types';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { Loader } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { FetchDataWrapper } from '@/ui/shared/fetch/FetchDataWrapper';
import { Header } from '@/ui/shared/screen/Header';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';

interface Props {
  route: { params?: { troubleshooting?: TroubleshootingItem } };
}

export const TroubleshootingDetails = memo(function TroubleshootingDetails({ route }: Props) {
  // Both the params and the problem are optional. The fallback to an empty object keeps the
  // destructuring from throwing without them.
  const { troubleshooting_id: troubleshootingId = '', title } = route.params?.troubleshooting ?? {};
  const { t } = useTranslation('screens', { keyPrefix: 'troubleshooting' });
  const styles = useStyles();
  const { getSolutions } = useSliceActions('Help');
  // Each problem has its own entry, so the solutions of one never appear under another. The entry
  // is undefined before the first request.
  const request = useAppSelector((state) => state.Help.solutionsById[troubleshootingId]);
  // Used both for the first load and by the wrapper, so both ask for the same problem.
  const load = () => getSolutions({ troubleshootingId });
  useLoadMissingEntry(troubleshootingId, request, load);

  // This state holds its error one level deeper than the wrapper expects, so the inner `error` is
  // taken out below. The number of an issue is its index plus one: the first solution has index 0
  // and shows 1.
  return (
    <ViewWrapper
      navBar={<NavBar title={t('title')} leftComponent="backButton" hasBorderBottom={false} />}
      hasPaddingForChildren={false}
      isScrollable={false}
    >
      <FetchDataWrapper
        key={troubleshootingId}
        fetchState={request ? { ...request, error: request.error?.error } : {}}
        load={load}
        LoaderComponent={<TroubleshootingDetailsLoader />}
      >
        <ScrollView contentContainerStyle={styles.page}>
          <Header title={title} backColor="bgMain" />
          {request?.data?.map(({ solution_id, issue, solution }, index) => (
            <Fragment key={solution_id}>
              {issue ? (
                <Paragraph title={t('issue', { number: index + 1 })} type="secondary" text={issue} />
              ) : null}
              <Paragraph title={t('solution')} type="tertiary" text={solution} />
            </Fragment>
          ))}
        </ScrollView>
      </FetchDataWrapper>
    </ViewWrapper>
  );
});

interface ParagraphProps {
  title: string;
  type: 'secondary' | 'tertiary';
  /**
   * If undefined, the heading still appears, with no text below it.
   */
  text?: string;
}

/**
 * Issues and solutions share this layout. They differ only in the heading's `type`, which sets the
 * level of the title.
 */
function Paragraph({ title, type, text }: ParagraphProps) {
  const styles = useStyles();
  return (
    <View>
      <Header title={title} type={type} backColor="bgMain" />
      <Typography variant="body2" color="text" style={styles.text}>
        {text}
      </Typography>
    </View>
  );
}

/**
 * React keys for the repeated part of the loader, with one block for each name.
 */
const BLOCKS = ['first', 'second'];

/**
 * Follows the order of the page: the problem's title first, then blocks with an issue and a longer
 * solution.
 */
function TroubleshootingDetailsLoader() {
  return (
    <SkeletonLoader>
      <Loader variant="header1" />
      <Loader variant="text" numberOfLines={2} height={24} />
      {BLOCKS.map((block) => (
        <Fragment key={block}>
          <Loader variant="header1" />
          <Loader variant="text" />
          <Loader variant="header2" />
          <Loader variant="text" numberOfLines={13} />
        </Fragment>
      ))}
    </SkeletonLoader>
  );
}

/**
 * `text` is indented at the sides, while `page` only adds space below the last solution, so that
 * it doesn't end at the edge when scrolled down.
 */
const useStyles = makeStyles(({ spacing }) => ({
  page: { paddingBottom: spacing.l },
  text: { paddingHorizontal: spacing.sm, paddingBottom: spacing.sm },
}));
