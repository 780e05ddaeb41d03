import { memo, useEffect, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { getImageSize } from '@/cloud/graphql/media/imageSize';
import { useLoadMissingEntry } from '@/help/service/useLoadMissingEntry';
import { useTranslation } from '@/i18n/useTranslation';
import { openLink } from '@/platform/links/openLink';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { FaqItem } from '@/state/help/types';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { Loader } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { FetchDataWrapper } from '@/ui/shared/fetch/FetchDataWrapper';
import { Header } from '@/ui/shared/screen/Header';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { Instruction } from './Instruction';

interface Props {
  route: {
    params?: {
      faq?: FaqItem;
      /** Name of the category. Undefined if the user comes from a search. */
      title?: string;
    };
  };
}

const ERROR_MS = 5000;
/** Every response counts as loaded, even an empty list: many answers have no instructions. */
const acceptAnyResponse = () => true;

export const FaqDetails = memo(function FaqDetails({ route }: Props) {
  const { faq, title } = route.params ?? {};
  const faqId = faq?.faq_id ?? '';
  const { t } = useTranslation('screens', { keyPrefix: 'helpSelectCategory' });
  const { t: tError } = useTranslation('common', { keyPrefix: 'profileError' });
  const styles = useStyles();
  const { getFaqInstructions } = useSliceActions('Help');
  const request = useAppSelector((state) => state.Help.faqInstructionsById[faqId]);
  const load = () => getFaqInstructions({ faqId });
  useLoadMissingEntry(faqId, request, load, acceptAnyResponse);

  const [hasFailed, setFailed] = useState(false);
  useEffect(() => {
    if (!hasFailed) return;
    const timer = setTimeout(setFailed, ERROR_MS, false);
    return () => clearTimeout(timer);
  }, [hasFailed]);

  const { text, icon, url } = faq?.link ?? {};
  const instructions = request?.data ?? [];
  return (
    <ViewWrapper
      navBar={<NavBar title={title ?? t('faq')} leftComponent="backButton" hasBorderBottom={false} />}
      hasPaddingForChildren={false}
      isScrollable={false}
      error={hasFailed ? tError('miscError') : undefined}
      errorPosition="bottom"
      footer={
        url && request?.loading === false
          ? [
              {
                children: text,
                image: icon ? { uri: icon } : undefined,
                async onPress() {
                  setFailed(false);
                  setFailed(!(await openLink(url)));
                },
              },
            ]
          : []
      }
    >
      <FetchDataWrapper
        key={faqId}
        fetchState={request ? { ...request, error: request.error?.error } : {}}
        load={load}
        LoaderComponent={<FaqDetailsLoader />}
      >
        <ScrollView contentContainerStyle={styles.page}>
          <Header title={faq?.question} backColor="bgMain" />
          {faq?.answer ? (
            <Typography variant="body2" color="text" style={styles.text}>
              {faq.answer}
            </Typography>
          ) : null}
          <AnswerPicture asset={faq?.asset} />
          {instructions.map((instruction, index) => (
            <Instruction
              key={instruction.instruction_id}
              instruction={instruction}
              index={index}
              hasSections={instructions.length > 1}
            />
          ))}
        </ScrollView>
      </FetchDataWrapper>
    </ViewWrapper>
  );
});

/**
 * Picture of an answer. An illustration is as wide as the screen. Any other image is a phone's screenshot and is shown
 * in a phone's proportions.
 */
function AnswerPicture({ asset }: Pick<FaqItem, 'asset'>) {
  const { deviceWidth, scaledWidth } = useTheme().dimensions;
  const isIllustration = asset?.type === 'illustration';
  const uri = asset?.url;
  const [height, setHeight] = useState(0);
  useEffect(() => {
    if (!uri || !isIllustration) return;
    let isCurrent = true;
    getImageSize({ uri, width: deviceWidth }).then((size) => {
      if (isCurrent) setHeight(size.height);
    });
    return () => {
      isCurrent = false;
    };
  }, [uri, isIllustration, deviceWidth]);

  if (!uri || !(isIllustration || asset.type === 'image')) return null;
  const size = isIllustration
    ? { width: deviceWidth, height }
    : { width: scaledWidth(216), height: scaledWidth(468) };
  return (
    <View style={{ alignItems: 'center' }}>
      <StyledImage source={{ uri }} resizeMode="contain" {...size} />
    </View>
  );
}

function FaqDetailsLoader() {
  return (
    <SkeletonLoader>
      <Loader variant="header1" />
      <Loader variant="text" numberOfLines={2} height={24} />
      <Loader variant="text" numberOfLines={4} />
    </SkeletonLoader>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  page: { paddingBottom: spacing.l },
  text: { paddingHorizontal: spacing.sm, paddingBottom: spacing.sm },
}));
