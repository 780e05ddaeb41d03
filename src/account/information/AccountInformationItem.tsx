import { ListItem, type ListItemProps } from '@/ui/design/controls/ListItem';

/** A detail of the account, with its label above it. */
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
