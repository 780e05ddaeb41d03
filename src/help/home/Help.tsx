/*
 * Builds the help's start page inside `SearchableScreen`, which receives the search state from
 * `useSearchHelp` and the page's content as children. The topic cards come from `topicData`, and a
 * press passes the whole topic to `navigateToHelpTopic`, which knows whether an appliance must be
 * chosen first. The contact rows below don't use the topics: one opens a screen, the other a
 * dialog.
 */
import { memo } from 'react';
import { ScrollView } from 'react-native';
import { SearchableScreen } from '@/help/search/SearchableScreen';
import { useSearchHelp } from '@/help/search/useSearchHelp';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { Indices } from '@/state/help/types';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { LabelCard, LabelCardRow } from '@/ui/shared/cards/LabelCard';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { Header } from '@/ui/shared/screen/Header';
import { navigateToHelpTopic, topicData } from './topics';

/**
 * Without this parameter, phone support is offered.
 */
interface Props {
  route: { params?: { hasPhoneSupport?: boolean } };
}

/**
 * Kept outside the component, so that the search gets the same array at each render.
 */
const indices = [Indices.Faq, Indices.Troubleshooting];

/** Start page of the help: a search, the topics, and ways to contact support. */
export const Help = memo(function Help({ route }: Props) {
  // The default applies when `params` or the value itself is missing. Only an explicit `false`
  // hides the row for calling.
  const { hasPhoneSupport = true } = route.params ?? {};
  const { t } = useTranslation('screens', { keyPrefix: 'help' });
  const styles = useStyles();
  const navigation = useAppNavigation();
  // Covers both kinds of help texts, whereas the selection page limits its search to the chosen
  // topic.
  const search = useSearchHelp(indices);
  return (
    <SearchableScreen
      title={t('title')}
      searchTitle={t('searchTitle')}
      placeholder={t('searchPlaceholder')}
      search={search}
      hasTips={true}
    >
      <ScrollView contentContainerStyle={styles.page}>
        <Header title={t('subTitle')} type="secondary" backColor="bgMain" />
        <LabelCardRow>
          {topicData.map((topic) => (
            <LabelCard
              key={topic.key}
              icon={topic.icon}
              title={t(topic.key)}
              onPress={() => navigateToHelpTopic({ navigationData: topic })}
            />
          ))}
        </LabelCardRow>
        <Header title={t('contactUs')} type="secondary" backColor="bgMain" />
        <ContactRow
          icon="emailRe"
          title={t('writeUs')}
          text={t('writeUsDescription')}
          onPress={() => navigation.navigate(SCREENS.WRITE_US)}
        />
        {hasPhoneSupport && (
          <ContactRow
            icon="phone"
            title={t('callUs')}
            text={t('callUsDescription')}
            onPress={() => modalPortal.show('CallUsModal')}
          />
        )}
      </ScrollView>
    </SearchableScreen>
  );
});

interface ContactRowProps {
  icon: AnyIconName;
  title: string;
  text: string;
  onPress: () => void;
}

/**
 * Gives both ways of contact the same layout. The row does nothing by itself: what a press does is
 * up to `onPress`.
 */
const ContactRow = ({ icon, title, text, onPress }: ContactRowProps) => (
  <DeprecatedListItem
    meta={<DeprecatedIcon name={icon} size={32} color="text" />}
    description={title}
    subDescription={text}
    numberOfLines={2}
    hasPadding={true}
    onPress={onPress}
  />
);

const useStyles = makeStyles(({ spacing }) => ({ page: { paddingBottom: spacing.l } }));
