import type { CookingHistoryUserStatus } from '@/cloud/graphql/enums';

/** One page of a list; `after` gets the next one while `has_more` is true. */
export type Page<List> = List & { after: string | null; has_more: boolean };

/** How a person's social profile names them. */
export interface ProfileName {
  username: string | null;
  display_picture: string | null;
}

interface UserName {
  display_name: string | null;
  first_name: string | null;
  last_name: string | null;
  picture: string | null;
}

/** Somebody who cooks along with another person's cook. */
export interface CookingHistoryUser {
  cooking_history_user_id: string;
  profile: ProfileName | null;
  status: CookingHistoryUserStatus;
  user: UserName | null;
  user_id: string;
}

export interface QuickPickCookingHistory {
  cooking_history_id: string;
  model_number: string | null;
  /** The cook's category, one of `COOKING_CATEGORY`. */
  type: number;
  /** A JSON text with the cook as it was started. */
  data: string | null;
  created_at: string;
  created_by: string | null;
  updated_at: string | null;
  updated_by: string | null;
}

export interface CookingHistory extends QuickPickCookingHistory {
  cooking_history_users: CookingHistoryUser[] | null;
  profile: ProfileName | null;
  user: UserName | null;
  user_id: string;
}

/** A cook of somebody else that the person joined. */
export interface CookingHistoryParticipation extends CookingHistoryUser {
  cooking_history: CookingHistory | null;
  created_at: string;
}

/** Ties an appliance's cook session to the record of that cook. */
export interface SessionCookingHistory {
  session_cooking_history_id: string;
  cooking_history_id: string;
  cooking_history: { cooking_history_users: CookingHistoryUser[] | null; type: number } | null;
  user: (UserName & { user_id: string; email: string | null }) | null;
  profile: (ProfileName & { user_id: string }) | null;
  user_id: string;
  created_by: string | null;
  created_at: string;
}
