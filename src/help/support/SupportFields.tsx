/*
 * Renders the fields of the support form without owning their values: the parent holds `form` and
 * gets each edit through `onChange`. The only local state is the field in use, which holds back
 * errors while the user types. `bind` connects a text field to both, and `leave` formats the value
 * when the focus moves on. Name and email are shown but can't be edited.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { joinNames } from '@/base/names';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { userSelector } from '@/state/auth/selectors';
import { CaseReason, type SupportCase } from '@/state/help/types';
import { DeprecatedTextInput } from '@/ui/design/legacy/DeprecatedTextInput';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Dropdown } from '@/ui/shared/pickers/Dropdown';
import { Header } from '@/ui/shared/screen/Header';
import {
  caseReasons,
  formatField,
  isFieldValid,
  needsAppliance,
  type SupportField,
  type SupportForm,
} from './supportForm';

/**
 * `satisfies` makes a reason without a text a compile error, while `as const` keeps the exact keys
 * for `t`.
 */
const reasonTexts = {
  [CaseReason.HARDWARE_ISSUES]: 'hardwareIssues',
  [CaseReason.CONNECTIVITY]: 'connectivity',
  [CaseReason.CULINARY]: 'culinary',
  [CaseReason.OTHER]: 'other',
} as const satisfies Record<SupportCase['reason'], string>;

interface Props {
  /**
   * An undefined value means that the user hasn't touched the field yet, so it shows no error. An
   * empty string is checked like any other value.
   */
  form: SupportForm;
  /**
   * Receives only the fields that changed, so the parent has to merge them into the form.
   */
  onChange: (change: Partial<SupportForm>) => void;
  deviceNames: readonly string[];
  /** The user's name in the support system. */
  contactName: string | undefined;
}

export function SupportFields({ form, onChange, deviceNames, contactName }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'writeUs' });
  const getAccessibleName = useAccessibilityNames();
  const user = useAppSelector(userSelector);
  // The text field that has the focus, or undefined if none has.
  const [used, setUsed] = useState<SupportField>();
  const styles = useStyles();

  const leave = (field: SupportField) => {
    // Clears the mark only if it still belongs to this field. If the focus event of "description"
    // comes before the blur event of "phone", the mark is already "description" and has to stay.
    setUsed((current) => (current === field ? undefined : current));
    // Formatting waits until the user leaves, so that the text doesn't change during typing.
    onChange({ [field]: formatField(field, form[field]) });
  };
  /** A field only shows an error after the user has left it. */
  const findError = (field: SupportField, message: string) =>
    form[field] === undefined || used === field || isFieldValid(field, form[field]) ? undefined : message;
  // Returns the props that a text field shares with the others. Take the phone: while `form.phone`
  // is undefined there is no error. Typing gives it a value, but `used` is "phone", so there is
  // still none. Blur clears `used`, and the message appears if `isFieldValid` rejects the
  // formatted value.
  const bind = (field: SupportField, message: string) => ({
    hasCaption: true,
    error: findError(field, message),
    value: form[field] ?? '',
    onChangeText: (text: string) => onChange({ [field]: text }),
    onFocus: () => setUsed(field),
    onBlur: () => leave(field),
  });
  // Tests for an empty value separately, so that an empty phone number gets no check mark even if
  // it counts as valid.
  const isPhoneComplete = Boolean(form.phone) && used !== 'phone' && isFieldValid('phone', form.phone);

  // Closing the appliance list without a choice stores an empty string in place of undefined. This
  // marks the field as touched, so that its error can appear; an appliance chosen earlier is kept.
  // Without any appliances, a read-only field takes the place of the list.
  return (
    <View>
      <Header title={t('contactInfo')} type="secondary" backColor="bgMain" />
      <View style={styles.fields}>
        <DeprecatedTextInput
          accessibilityLabel={getAccessibleName('name')}
          editable={false}
          value={contactName || joinNames(user.first_name, user.last_name)}
        />
        <View style={styles.gap} />
        <DeprecatedTextInput
          accessibilityLabel={getAccessibleName('email')}
          editable={false}
          value={user.email ?? ''}
        />
        <DeprecatedTextInput
          {...bind('phone', t('errorPhoneNumber'))}
          {...(isPhoneComplete && check)}
          placeholder={t('phoneNumber')}
          keyboardType="phone-pad"
          autoComplete="tel"
          textContentType="telephoneNumber"
        />
      </View>
      <Header title={t('subject')} type="secondary" backColor="bgMain" />
      <View style={styles.fields}>
        <Dropdown
          choices={caseReasons}
          getText={(reason) => t(reasonTexts[reason])}
          selected={form.reason}
          onSelect={(reason) => onChange({ reason })}
          placeholder={t('caseReason')}
        >
          {(field, isOpen) => <DeprecatedTextInput {...field} {...(isOpen ? opened : check)} />}
        </Dropdown>
        {needsAppliance(form) &&
          (deviceNames.length > 0 ? (
            <Dropdown
              choices={deviceNames}
              selected={form.deviceName ?? ''}
              onSelect={(deviceName) => onChange({ deviceName })}
              onCancel={() => onChange({ deviceName: form.deviceName ?? '' })}
              placeholder={t('chooseAppliance')}
            >
              {(field, isOpen) => (
                <DeprecatedTextInput
                  hasCaption={true}
                  error={isOpen ? undefined : findError('deviceName', t('applianceRequired'))}
                  {...field}
                  {...(isOpen ? opened : form.deviceName ? check : closed)}
                />
              )}
            </Dropdown>
          ) : (
            <DeprecatedTextInput
              hasCaption={true}
              editable={false}
              value=""
              placeholder={t('noApplianceFound')}
            />
          ))}
        <DeprecatedTextInput
          {...bind('description', t('descriptionRequired'))}
          placeholder={t('description')}
          multiline={true}
          autoCapitalize="sentences"
        />
      </View>
    </View>
  );
}

/**
 * The icon props below are spread into the inputs. They can stand after the component because it
 * reads them only when it renders.
 */
const icon = { iconSize: 24, iconColor: 'primary' } as const;
const check = { ...icon, icon: 'check' } as const;
const opened = { ...icon, icon: 'up', isActive: true } as const;
const closed = { ...icon, icon: 'down' } as const;

const useStyles = makeStyles(({ spacing }) => ({
  fields: { paddingHorizontal: spacing.sm },
  gap: { height: spacing.sm },
}));
