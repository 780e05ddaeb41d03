/*
 * Shows a modal with one text field whose value lives in a form. The text is checked twice: by the
 * form's schema and by comparing its count with the limit, which also picks the wording and colour
 * of the subtitle. Saving hands the name to `onSet` and then hides the modal, while cancelling
 * just hides it.
 */
import { Keyboard } from 'react-native';
import * as z from 'zod/mini';
import { getTextCount } from '@/base/text';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { DeprecatedTextInput } from '@/ui/design/legacy/DeprecatedTextInput';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import { useForm } from '@/ui/shared/forms/useForm';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { favoriteNameSchema, FAVORITE_NAME_MAX_CHAR as maxCount } from './favoriteSchemas';

const schema = z.object({ name: favoriteNameSchema });

/** Asks for the name of a favourite. The length limit is in bytes, because appliances store the name, too. */
export function FavoriteNameModal({
  initialName,
  writtenName = '',
  onSet,
}: DialogProps['FavoriteNameModal']) {
  const { t } = useTranslation('portal', { keyPrefix: 'favoriteNameModal' });
  const getAccessibleName = useAccessibilityNames();
  const hide = useDialogHide();
  // Only `writtenName` fills the field. `initialName` is a mere placeholder and isn't submitted if
  // the field is left empty.
  const form = useForm(schema, { name: writtenName });
  const { name } = form.values;
  const count = getTextCount(name);
  // A name of exactly `maxCount` is still accepted. The count comes from `getTextCount`, because
  // `length` counts UTF-16 units and not bytes.
  const isTooLong = count > maxCount;

  const save = () =>
    form.submit((values) => {
      // The keyboard's submit key also calls `save` and isn't stopped by the disabled button, so
      // the limit must be checked here, too.
      if (isTooLong) return;
      Keyboard.dismiss();
      onSet(values.name);
      hide();
    });
  return (
    <ModalComponent
      size="small"
      title={t('title')}
      subTitle={t(`components:textInput.${isTooLong ? 'limitExceed' : 'countText'}`, { count, maxCount })}
      subTitleColor={isTooLong ? 'error' : 'text'}
      buttons={[
        { text: t('cancel'), onPress: hide },
        { text: t('save'), color: 'primary', disabled: !form.isValid || isTooLong, onPress: save },
      ]}
    >
      <DeprecatedTextInput
        accessibilityLabel={t('title')}
        placeholder={initialName}
        value={name}
        onChangeText={(text) => form.setValue('name', text)}
        onSubmitEditing={save}
        autoFocus={true}
        autoCorrect={false}
        icon={name ? 'close' : undefined}
        iconLabel={getAccessibleName('clear')}
        onPressIcon={() => form.setValue('name', '')}
      />
    </ModalComponent>
  );
}
