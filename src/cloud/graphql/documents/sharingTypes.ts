import type {
  CookingHistoryUserStatus,
  SharedDevicePermission,
  SharedDeviceStatus,
} from '@/cloud/graphql/enums';
import type { ProfileName } from './cookingHistoryTypes';

/** An appliance as the people it is shared with see it. */
export interface SharedDevicesDevice {
  device_id: string;
  serial_number: string | null;
  name: string | null;
  model_number: string;
  model_variant: string | null;
  /** `category_id` is the devices service's id. */
  model: { category_id: string; model_number: string } | null;
  hw_version: string | null;
  manifest_version: string | null;
  esp_version: string | null;
}

interface Person {
  email: string | null;
  first_name: string | null;
  last_name: string | null;
}

/**
 * The link between an appliance, its owner and one other account. The requester started it and the accepter has to answer, so a
 * person who asks for access has the owner as accepter.
 */
export interface SharedDevice {
  accepter: Person | null;
  accepter_email: string;
  accepter_id: string | null;
  accepter_profile: ProfileName | null;
  device_id: string;
  device: SharedDevicesDevice | null;
  owner_id: string;
  permission: SharedDevicePermission | null;
  requester: Person | null;
  requester_email: string;
  requester_id: string;
  requester_profile: ProfileName | null;
  owner_profile: ProfileName | null;
  /** `cognito_id` is in the topics on which the appliance speaks. */
  owner: (Person & { cognito_id: string | null }) | null;
  shared_device_id: string;
  status: SharedDeviceStatus;
  /** The end of a pending share; one without it has expired. */
  expired_at: string | null;
  created_at: string;
}

export interface CookJoinOrLeave {
  cooking_history_user_id: string;
  cooking_history_id: string;
  user_id: string;
  status: CookingHistoryUserStatus;
  cooking_history: {
    cooking_history_users: { profile: ProfileName | null; status: CookingHistoryUserStatus }[] | null;
    type: number;
  } | null;
}
