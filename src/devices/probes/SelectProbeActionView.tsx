/*
 * Lists what a user may do with a probe, depending on the role. The rows come from a fixed table,
 * whose order is the order on the screen, and a row's action serves both as its permission key and
 * as its React key. The view does nothing on a press but call the handler from its props.
 */
import { SelectProbeActionsEnum as Action } from '@/devices/sharing/permissions';
import { useRolePermission } from '@/devices/sharing/useRolePermission';
import { useTranslation } from '@/i18n/useTranslation';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';

interface Props {
  /** The user's role on the hub. */
  role: string | undefined;
  onPressProbeConnectivity: () => void;
  onPressProbeInfo: () => void;
  onPressRenameProbe: () => void;
  onPressRemoveProbe: () => void;
}

export function SelectProbeActionView({ role, ...press }: Props) {
  const { t } = useTranslation('portal', { keyPrefix: 'probeActionsDrawer' });
  const { canRead } = useRolePermission({ role });
  const rows = [
    ['probeConnectivity', Action.ProbeConnectivity, 'right', 'text', press.onPressProbeConnectivity],
    ['probeInformation', Action.ProbeInformation, 'infoSquare', 'text', press.onPressProbeInfo],
    ['renameProbe', Action.ProbesRename, 'edit', 'text', press.onPressRenameProbe],
    ['removeProbe', Action.ProbeRemove, 'minusCircle', 'danger', press.onPressRemoveProbe],
  ] as const;
  // A row without permission becomes false, which React doesn't render. The others keep their
  // order and keys.
  return rows.map(
    ([text, key, icon, color, onPress]) =>
      canRead(key) && (
        <DeprecatedListItem
          key={key}
          role="button"
          description={t(text)}
          color={color}
          actionElement={<DeprecatedIcon name={icon} size={20} color={color} />}
          onPress={onPress}
        />
      ),
  );
}
