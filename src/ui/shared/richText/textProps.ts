import { isDeepEqual } from '@/base/isDeepEqual';
import { sentryCaptureException, sentryCaptureMessage } from '@/platform/crashReporting';
import type { ColorName } from '@/ui/design/tokens/colors';
import { colorNames } from '@/ui/design/tokens/names';

/** Properties that a tagged part can have. */
interface TextProps {
  children?: React.ReactNode;
  color?: ColorName;
  bold?: boolean;
  italic?: boolean;
  underline?: boolean;
}

const isFlag = (value: unknown) => typeof value === 'boolean';

const fits: Readonly<Record<keyof TextProps, (value: unknown) => boolean>> = {
  children: () => true,
  color: (value) => colorNames.includes(value as ColorName),
  bold: isFlag,
  italic: isFlag,
  underline: isFlag,
};

/** Returns the valid properties. Throws if the input isn't a record. */
export function textPropsSchema(input: unknown): TextProps {
  if (typeof input !== 'object' || input === null || Array.isArray(input)) {
    throw new Error('Expected a record of text properties');
  }
  const isKnown = (name: string): name is keyof TextProps => Object.hasOwn(fits, name);
  return Object.fromEntries(
    Object.entries(input).filter(([name, value]) => isKnown(name) && fits[name](value)),
  );
}

/** Returns the valid properties of a tagged part. Leaves out invalid ones, and reports them to the error tracking. */
export function parseTextProps(input: unknown): TextProps {
  const functionName = 'parseTextProps';
  try {
    const output = textPropsSchema(input);
    if (!isDeepEqual(output, input)) {
      sentryCaptureMessage('RichText properties were filtered during parsing', {
        level: 'warning',
        tags: { functionName, errorType: 'property_filtering' },
        extra: { input, output },
      });
    }
    return output;
  } catch (error) {
    sentryCaptureException({
      error,
      tags: { functionName, errorType: 'validation_failure' },
      extra: { input },
    });
    return {};
  }
}
