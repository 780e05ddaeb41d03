import ActivityKit
import Foundation

/// A hub reports at least this remaining time while it has no estimate yet.
private let unknownSeconds = 356_400.0

/// Time and temperatures are hidden this long after the last update. While the app sleeps, it doesn't update
/// activities.
private let trustedSeconds = 120.0

/// A cook on the lock screen. The app and the widget both compile this file.
///
/// The cloud can start activities, too. It uses this type's name and the same fields as the app, which
/// `src/platform/liveActivities/types.ts` explains. All fields are optional, because an activity isn't shown if its
/// message lacks a required one.
struct LiveActivityAttributes: ActivityAttributes {
  struct ContentState: Codable, Hashable {
    var cookingState: String?
    /// Width and filled part of each segment, both in percent.
    var progressBar: [[Double]]?
    var updatedAt: Double?
    var remainingCookingTime: Double?
    var currentStep: Step?
    var nextStep: Step?
    var targetTemp: Double?
    var internalTemp: Double?
    var errorType: String?
    var cookingMethod: String?
    var cavityTemp: Double?
    var targetCavityTemp: Double?
    var isRemoteStart: Bool?
    var ackRemainingTime: Double?
  }

  struct Step: Codable, Hashable {
    var translationKey: String?
  }

  private enum CodingKeys: String, CodingKey {
    case sessionId
    case tempUnit
  }

  var sessionId: String?
  /// 1 for Celsius, 0 for Fahrenheit. Nil if the cloud has started the activity.
  var tempUnit: Int?

  init(from decoder: Decoder) throws {
    let values = try decoder.container(keyedBy: CodingKeys.self)
    // Some appliances identify a cook by a number, others by a text.
    if let number = try? values.decode(Int.self, forKey: .sessionId) {
      sessionId = String(number)
    } else {
      sessionId = try? values.decode(String.self, forKey: .sessionId)
    }
    tempUnit = try? values.decode(Int.self, forKey: .tempUnit)
  }
}

extension LiveActivityAttributes.ContentState {
  /// The time until the cook ends, or until the oven stops waiting for the user. Nil if there is no estimate yet, or if
  /// the time doesn't run because the oven still heats up.
  var countdown: ClosedRange<Date>? {
    let cookingTime = cookingState == "preheating" ? nil : remainingCookingTime
    guard let updatedAt, let seconds = isRemoteStart == true ? ackRemainingTime : cookingTime,
      seconds > 0, seconds < unknownSeconds
    else { return nil }
    let start = Date(timeIntervalSince1970: updatedAt)
    return start...start.addingTimeInterval(seconds)
  }

  /// After this date, time and temperatures are hidden until the next update. An oven keeps to a set cooking time, and to
  /// the time that it waits for the user, so these countdowns are shown to the end. With a probe in the food, the
  /// remaining time is only an estimate.
  var staleDate: Date {
    let hasSetTime = isRemoteStart == true || (cookingMethod != nil && targetTemp == nil)
    if hasSetTime, let countdown { return countdown.upperBound }
    let start = updatedAt.map { Date(timeIntervalSince1970: $0) } ?? Date()
    return start.addingTimeInterval(trustedSeconds)
  }
}
