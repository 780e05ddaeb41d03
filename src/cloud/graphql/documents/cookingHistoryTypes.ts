import type { CookingHistoryUserStatus } from '@/cloud/graphql/enums';

/** One page of a list. If `has_more` is true, `after` is the cursor of the next page. */
export type Page<List> = List & { after: string | null; has_more: boolean };

export interface ProfilePreview {
  username: string | null;
  display_picture: string | null;
}

interface UserName {
  display_name: string | null;
  first_name: string | null;
  last_name: string | null;
  picture: string | null;
}

/** A user who has joined another user's cook. */
export interface CookingHistoryUser {
  cooking_history_user_id: string;
  profile: ProfilePreview | null;
  status: CookingHistoryUserStatus;
  user: UserName | null;
  user_id: string;
}

export interface QuickPickCookingHistory {
  cooking_history_id: string;
  model_number: string | null;
  /** The cook's category, one of `COOKING_CATEGORY`. */
  type: number;
  /** The cook's settings when it was started, as JSON. */
  data: string | null;
  created_at: string;
  created_by: string | null;
  updated_at: string | null;
  updated_by: string | null;
}

export interface CookingHistory extends QuickPickCookingHistory {
  cooking_history_users: CookingHistoryUser[] | null;
  profile: ProfilePreview | null;
  user: UserName | null;
  user_id: string;
}

/** Another user's cook that the user has joined. */
export interface CookingHistoryParticipation extends CookingHistoryUser {
  cooking_history: CookingHistory | null;
  created_at: string;
}

/** Links an appliance's cook to its history entry. */
export interface SessionCookingHistory {
  session_cooking_history_id: string;
  cooking_history_id: string;
  cooking_history: { cooking_history_users: CookingHistoryUser[] | null; type: number } | null;
  user: (UserName & { user_id: string; email: string | null }) | null;
  profile: (ProfilePreview & { user_id: string }) | null;
  user_id: string;
  created_by: string | null;
  created_at: string;
}
