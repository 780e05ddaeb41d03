import { memo, useMemo } from 'react';
import { Typography, type TypographyProps } from '@/ui/design/theme/Typography';
import { splitRuns } from './splitRuns';
import { parseTextProps } from './textProps';

interface RichTextProps extends Pick<TypographyProps, 'variant' | 'mode' | 'color' | 'style' | 'aria-live'> {
  /** Text that may contain tags like `<text bold>`. */
  text: string;
}

/** A text from a service. Parts of it may have their own colour or style. */
export const RichText = memo(function RichText(props: RichTextProps) {
  const { text, ...look } = props;
  const runs = useMemo(() => splitRuns(text), [text]);
  return (
    <Typography {...look}>
      {runs.map((run, index) =>
        typeof run === 'string' ? (
          run
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a text are identified by their position
          <RichTextParser key={index} unknownProps={run} parentProps={props} />
        ),
      )}
    </Typography>
  );
});

interface RichTextParserProps {
  /** Properties of a tagged part, as the text contains them. They are checked before use. */
  unknownProps: unknown;
  /** Properties of the surrounding text. */
  parentProps: Pick<RichTextProps, 'variant'>;
}

/** A part of a rich text with its own style. */
export function RichTextParser({ unknownProps, parentProps }: RichTextParserProps) {
  const run = useMemo(() => parseTextProps(unknownProps), [unknownProps]);
  const { children, color = 'inherit', bold, italic, underline } = run;
  return (
    <Typography
      color={color}
      {...(bold && { mode: 'bold', variant: parentProps.variant })}
      style={[italic && { fontStyle: 'italic' }, underline && { textDecorationLine: 'underline' }]}
    >
      {children}
    </Typography>
  );
}
