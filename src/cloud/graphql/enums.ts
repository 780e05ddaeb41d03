/**
 * Enumerations of the GraphQL service. Two of them, `CommentDisplayType` and `CommentPhotoSendState`, only exist in the
 * app's cache.
 */

export const BannerActionVariant = {
  DeepLink: 'deep_link',
  Link: 'link',
  Route: 'route',
  Video: 'video',
} as const;
/**
 * The union of the object's values: `'deep_link' | 'link' | 'route' | 'video'`. Without `as const`
 * above, the values would widen and this type would be plain `string`. The type can share the
 * object's name because TypeScript keeps types and values apart.
 */
export type BannerActionVariant = (typeof BannerActionVariant)[keyof typeof BannerActionVariant];

export const BannerVariant = { Large: 'large', Small: 'small' } as const;
export type BannerVariant = (typeof BannerVariant)[keyof typeof BannerVariant];

/**
 * Not interchangeable with `IngredientType` below, which has other members and lower-case values.
 */
export const BasketIngredientType = { Main: 'MAIN', Pantry: 'PANTRY' } as const;
export type BasketIngredientType = (typeof BasketIngredientType)[keyof typeof BasketIngredientType];

export const BasketStatus = { Active: 'ACTIVE', Inactive: 'INACTIVE', Purchased: 'PURCHASED' } as const;
export type BasketStatus = (typeof BasketStatus)[keyof typeof BasketStatus];

/**
 * `'COMMENT'` is also a value of `ModerationContentType` and `SocialActivityType`. These types are
 * plain string unions, so the compiler accepts that value for any of the three.
 */
export const CommentDisplayType = { Comment: 'COMMENT', Reply: 'REPLY' } as const;
export type CommentDisplayType = (typeof CommentDisplayType)[keyof typeof CommentDisplayType];

export const CommentPhotoSendState = { Failed: 'FAILED', Sending: 'SENDING', Success: 'SUCCESS' } as const;
export type CommentPhotoSendState = (typeof CommentPhotoSendState)[keyof typeof CommentPhotoSendState];

/**
 * With one member, the type is the single literal `'LIKE'`. Another reaction added here widens the
 * type, and code that assumes a like must then check the value.
 */
export const CommentReactionType = { Like: 'LIKE' } as const;
export type CommentReactionType = (typeof CommentReactionType)[keyof typeof CommentReactionType];

/**
 * Has the same values as `ModerationStatus`, so the compiler treats both types as equal. If one
 * gets another value, assignments between them can stop compiling.
 */
export const CommentStatus = { Blocked: 'BLOCKED', Viewable: 'VIEWABLE' } as const;
export type CommentStatus = (typeof CommentStatus)[keyof typeof CommentStatus];

/**
 * Part of the events `cookJoined` and `cookLeft`, both for the event's own user and for the users
 * listed in its cook.
 */
export const CookingHistoryUserStatus = { Joined: 'JOINED', Left: 'LEFT' } as const;
export type CookingHistoryUserStatus =
  (typeof CookingHistoryUserStatus)[keyof typeof CookingHistoryUserStatus];

/**
 * Roles are spelled differently from `SharedDevicePermission`: `'CONTROLLER'` here is `'CONTROL'`
 * there, and `'VIEWER'` is `'VIEW'`. Moving from one to the other needs a mapping.
 */
export const DeviceUserRole = { Controller: 'CONTROLLER', Viewer: 'VIEWER' } as const;
export type DeviceUserRole = (typeof DeviceUserRole)[keyof typeof DeviceUserRole];

export const DeviceUserStatus = { Active: 'ACTIVE', Pending: 'PENDING', Removed: 'REMOVED' } as const;
export type DeviceUserStatus = (typeof DeviceUserStatus)[keyof typeof DeviceUserStatus];

export const Environment = { Beta: 'beta', Dev: 'dev', Prod: 'prod' } as const;
export type Environment = (typeof Environment)[keyof typeof Environment];

export const IngredientType = { Base: 'base', Sub: 'sub' } as const;
export type IngredientType = (typeof IngredientType)[keyof typeof IngredientType];

/**
 * A refusal is `'DECLINED'` here but `'REJECTED'` in `SharedDeviceStatus`, so a comparison across
 * the two would never match. Cancelled invitations have no counterpart there.
 */
export const InvitationStatus = {
  Accepted: 'ACCEPTED',
  Cancelled: 'CANCELLED',
  Declined: 'DECLINED',
  Invited: 'INVITED',
  Requested: 'REQUESTED',
} as const;
export type InvitationStatus = (typeof InvitationStatus)[keyof typeof InvitationStatus];

export const ModerationContentType = { Comment: 'COMMENT', Profile: 'PROFILE' } as const;
export type ModerationContentType = (typeof ModerationContentType)[keyof typeof ModerationContentType];

export const ModerationStatus = { Blocked: 'BLOCKED', Viewable: 'VIEWABLE' } as const;
export type ModerationStatus = (typeof ModerationStatus)[keyof typeof ModerationStatus];

export const ProfileType = { ContentCreator: 'content_creator', User: 'user' } as const;
export type ProfileType = (typeof ProfileType)[keyof typeof ProfileType];

export const SharedDevicePermission = { Control: 'CONTROL', View: 'VIEW' } as const;
export type SharedDevicePermission = (typeof SharedDevicePermission)[keyof typeof SharedDevicePermission];

/**
 * Shares `'PENDING'` with `DeviceUserStatus`, but the other values differ, so a status of one type
 * can't generally stand in for the other.
 */
export const SharedDeviceStatus = { Accepted: 'ACCEPTED', Pending: 'PENDING', Rejected: 'REJECTED' } as const;
export type SharedDeviceStatus = (typeof SharedDeviceStatus)[keyof typeof SharedDeviceStatus];

export const SocialActivityType = { Comment: 'COMMENT', Rating: 'RATING', Reaction: 'REACTION' } as const;
export type SocialActivityType = (typeof SocialActivityType)[keyof typeof SocialActivityType];

export const TagFeature = { Rating: 'RATING', Recipe: 'RECIPE' } as const;
export type TagFeature = (typeof TagFeature)[keyof typeof TagFeature];

/**
 * Values are lower case, unlike those of `TagFeature`. A comparison with `'CUISINE'` would fail,
 * so use the members instead of typed-out strings.
 */
export const TagTypes = {
  Convenience: 'convenience',
  Course: 'course',
  Cuisine: 'cuisine',
  Diet: 'diet',
  Dish: 'dish',
  Feedback: 'feedback',
  Occasion: 'occasion',
} as const;
export type TagTypes = (typeof TagTypes)[keyof typeof TagTypes];

export const TicketActionType = {
  Automatic: 'AUTOMATIC',
  Repealed: 'REPEALED',
  Resolved: 'RESOLVED',
} as const;
export type TicketActionType = (typeof TicketActionType)[keyof typeof TicketActionType];

/**
 * Separate from `TicketActionType`: a resolved ticket action is `'RESOLVED'`, which is no ticket
 * status.
 */
export const TicketStatus = { Closed: 'CLOSED', Open: 'OPEN' } as const;
export type TicketStatus = (typeof TicketStatus)[keyof typeof TicketStatus];
