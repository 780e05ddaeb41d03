/**
 * Names of all events that the app logs, grouped by domain. A name consists of domain, object and action. The
 * dashboards of the analytics services rely on these names.
 */

/** Events of probes that are registered with a hub. */
export const accessoryEventNames = [
  'accessory.registered_success',
  'accessory.registered_failed',
  'accessory.deregistered_success',
] as const;

export const appRatingEventNames = [
  'app_rating.rating_attempt.success',
  'app_rating.rating_attempt.failed',
] as const;

/**
 * The outcomes of signing up, logging in and verifying the email address are separate names that
 * end in _success or _failed. The updates have a single name without an outcome.
 */
export const userEventNames = [
  'user.account.sign_up_success',
  'user.account.sign_up_failed',
  'user.account.log_in_success',
  'user.account.log_in_failed',
  'user.account.verify_email_success',
  'user.account.verify_email_failed',
  'user.account.update',
  'user.profile.create',
  'user.profile.update',
] as const;

/**
 * Not exported on its own. These names reach other code through deviceEventNames, into which they
 * are spread.
 */
const deviceFavoriteEventNames = [
  'device.favorite.saved',
  'device.favorite.updated',
  'device.favorite.deleted',
] as const;

/**
 * The type WifiEvent in the onboarding's steps.ts repeats the two device.wifi names, so a renamed
 * event must be changed there too. The onboarding also logs device.wifi.connect_failed when the
 * appliance can't start its Wi-Fi reports, so this event doesn't prove that joining a network was
 * tried.
 */
export const deviceEventNames = [
  'device.bluetooth.connect_success',
  'device.bluetooth.connect_failed',
  'device.wifi.connect_success',
  'device.wifi.connect_failed',
  'device.reconnect.started',
  'device.reconnect.success',
  'device.reconnect.failed',
  'device.ota.update_started',
  'device.ota.update_success',
  'device.ota.update_failed',
  'device.scale.tare',
  'device.scale.used',
  'device.settings.update_success',
  'device.settings.update_failed',
  ...deviceFavoriteEventNames,
  'device.cooking_session.started',
  'device.cooking_session.warning',
  'device.cooking_session.start_failed',
  'device.registered_success',
  'device.registered_failed',
  'device.deregistered_success',
  'device.deregistered_failed',
  'device.appliance_order.changed',
] as const;

/**
 * The outcome follows a dot here, as in 'device_sharing.join_cook.success', while the device
 * events attach it with an underscore, as in 'device.wifi.connect_success'. Names therefore can't
 * be put together by one common rule.
 */
export const deviceSharingEventNames = [
  'device_sharing.send_invitation.success',
  'device_sharing.send_invitation.failed',
  'device_sharing.join_cook.success',
  'device_sharing.join_cook.failed',
  'device_sharing.leave_cook.success',
  'device_sharing.leave_cook.failed',
] as const;

export const helpEventNames = ['help.search'] as const;

export const notificationEventNames = ['notification.remote.opened', 'notification.local.opened'] as const;

/**
 * The domain is the plural here and the singular in the next list. A filter on the prefix
 * 'recipe.' doesn't find this event.
 */
export const recipesEventNames = ['recipes.search'] as const;

export const recipeEventNames = [
  'recipe.rating.set',
  'recipe.rating.update',
  'recipe.comment.add',
  'recipe.comment.edit',
  'recipe.comment.delete',
  'recipe.liked',
] as const;

export const videoEventNames = ['video.viewed'] as const;

const resultEventNames = [
  'times_temps.result.opened',
  'times_temps.result.set_cook',
  'times_temps.result.saved',
] as const;

/**
 * Has no name for saving. The catalogue's saved event belongs to the result, as
 * 'times_temps.result.saved', whereas the quick set has 'quick_set.favorite.saved'.
 */
const timesTempsFavoriteEventNames = [
  'times_temps.favorite.set_cook',
  'times_temps.favorite.updated',
  'times_temps.favorite.deleted',
] as const;

const editCookSettingsEventNames = ['times_temps.result.edit_cook'] as const;

/** Events of the preset catalogue. */
export const timesTempsEventNames = [
  'times_temps.search',
  'times_temps.how_many',
  'times_temps.assign_doneness_to_all',
  ...resultEventNames,
  ...timesTempsFavoriteEventNames,
  ...editCookSettingsEventNames,
] as const;

export const quickSetEventNames = [
  'quick_set.favorite.saved',
  'quick_set.favorite.set_cook',
  'quick_set.favorite.updated',
  'quick_set.favorite.deleted',
] as const;

/**
 * The depth of these names varies: 'gc.started' has two parts, 'gc.tool_bar.timer_paused' has
 * three. Opposite actions, such as checking and unchecking an ingredient, are separate names.
 */
export const guidedCookingEventNames = [
  'gc.started',
  'gc.device_linked',
  'gc.ended',
  'gc.ingredient.checked',
  'gc.ingredient.unchecked',
  'gc.tool_bar.ingredients_viewed',
  'gc.tool_bar.switch_toggled_on',
  'gc.tool_bar.switch_toggled_off',
  'gc.tool_bar.timer_paused',
  'gc.tool_bar.timer_resumed',
  'gc.tool_bar.probe_info_viewed',
  'gc.tool_bar.temp_status_viewed',
  'gc.tool_bar.scale_card_utilized',
  'gc.doneness.set',
  'gc.mark_complete.set',
  'gc.share_photo.started',
  'gc.share_photo.success',
  'gc.share_photo.canceled',
  'gc.finish_guided_cooking.set',
  'gc.error.set',
] as const;

export const generalEventNames = ['general.click', 'general.impression', 'general.screen_view'] as const;

/** Events of the phone's connection to the cloud. */
export const clientEventNames = [
  'client.wifi.connect_failed',
  'client.wifi.publish_failed',
  'client.wifi.subscribe_failed',
  'client.wifi.problematic_device_found',
] as const;

/**
 * The logged names start with basket, not with shopping as the constant does.
 */
export const shoppingEventNames = ['basket.recipe.add', 'basket.recipe.remove'] as const;

/** Empty, because sharing a picture or a recipe is logged as a click. */
export const shareSocialEventNames = [] as const;

export const liveActivityEventNames = ['live_activity.start_attempt'] as const;

/**
 * A name added to one of the lists above gets here through its spread. A new list must be spread
 * here as well, or its names stay out of Events. The type doesn't reveal a name that is listed
 * twice, because a union drops repeats.
 */
export const eventNames = [
  ...accessoryEventNames,
  ...appRatingEventNames,
  ...userEventNames,
  ...deviceEventNames,
  ...deviceSharingEventNames,
  ...helpEventNames,
  ...notificationEventNames,
  ...recipesEventNames,
  ...recipeEventNames,
  ...videoEventNames,
  ...timesTempsEventNames,
  ...quickSetEventNames,
  ...guidedCookingEventNames,
  ...generalEventNames,
  ...clientEventNames,
  ...shoppingEventNames,
  ...shareSocialEventNames,
  ...liveActivityEventNames,
] as const;

/**
 * The union of all the names as literal types. It depends on the "as const" of every list: a
 * single list widened to string[] would turn the whole union into string, and a misspelled event
 * name would then compile.
 */
export type Events = (typeof eventNames)[number];
