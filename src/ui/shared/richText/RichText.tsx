import { memo, useMemo } from 'react';
import { Typography, type TypographyProps } from '@/ui/design/theme/Typography';
import { splitRuns } from './splitRuns';
import { parseTextProps } from './textProps';

interface RichTextProps extends Pick<TypographyProps, 'variant' | 'mode' | 'color' | 'style'> {
  /** May hold tags, see `splitRuns`. */
  text: string;
}

/** A text from outside, parts of which have their own colour or style. */
export const RichText = memo(function RichText(props: RichTextProps) {
  const { text, ...look } = props;
  const runs = useMemo(() => splitRuns(text), [text]);
  return (
    <Typography {...look}>
      {runs.map((run, index) =>
        typeof run === 'string' ? (
          run
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: a text's runs have no other identity than their place
          <RichTextParser key={index} unknownProps={run} parentProps={props} />
        ),
      )}
    </Typography>
  );
});

interface RichTextParserProps {
  /** As the text gives them. */
  unknownProps: unknown;
  /** Of the text around the run. */
  parentProps: Pick<RichTextProps, 'variant'>;
}

/** One run of a rich text. */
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
