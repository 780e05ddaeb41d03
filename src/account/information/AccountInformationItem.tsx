import { ListItem, type ListItemProps } from '@/ui/design/controls/ListItem';

/** One fact of the account, with its name above it. */
export const AccountInformationItem = (props: ListItemProps) => (
  <ListItem
    descriptionPosition="top"
    hasArrow={true}
    arrowColor="textPrimary"
    gapSize="small"
    hasBorder={false}
    {...props}
  />
);
