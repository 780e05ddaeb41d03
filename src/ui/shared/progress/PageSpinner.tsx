import { Spinner } from '@/ui/design/controls/Spinner';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

export function PageSpinner() {
  const { surfaceAccent } = useTheme().colors;
  return <Spinner size="large" color={surfaceAccent} style={fill} />;
}

const fill = { flex: 1 } as const;
