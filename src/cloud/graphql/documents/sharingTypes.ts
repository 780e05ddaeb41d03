import type {
  CookingHistoryUserStatus,
  SharedDevicePermission,
  SharedDeviceStatus,
} from '@/cloud/graphql/enums';
import type { ProfilePreview } from './cookingHistoryTypes';

/** A shared appliance, as it appears to users who don't own it. */
export interface SharedDevicesDevice {
  device_id: string;
  serial_number: string | null;
  name: string | null;
  model_number: string;
  model_variant: string | null;
  /** `category_id` is the category's id in the devices service. */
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
 * Connects an appliance and its owner with one other account. The requester has started the sharing, and the accepter
 * must respond. The accepter is the invited user, or the owner if another user requests access.
 */
export interface SharedDevice {
  accepter: Person | null;
  accepter_email: string;
  accepter_id: string | null;
  accepter_profile: ProfilePreview | null;
  device_id: string;
  device: SharedDevicesDevice | null;
  owner_id: string;
  permission: SharedDevicePermission | null;
  requester: Person | null;
  requester_email: string;
  requester_id: string;
  requester_profile: ProfilePreview | null;
  owner_profile: ProfilePreview | null;
  /** The appliance's owner. Their `cognito_id` is part of the appliance's cloud topics. */
  owner: (Person & { cognito_id: string | null }) | null;
  shared_device_id: string;
  status: SharedDeviceStatus;
  /** When a pending invitation expires. An invitation without this time counts as expired. */
  expired_at: string | null;
  created_at: string;
}

export interface CookJoinOrLeave {
  cooking_history_user_id: string;
  cooking_history_id: string;
  user_id: string;
  status: CookingHistoryUserStatus;
  cooking_history: {
    cooking_history_users: { profile: ProfilePreview | null; status: CookingHistoryUserStatus }[] | null;
    type: number;
  } | null;
}
