import ActivityKit
import Foundation

/// From here on a hub means that it can't say yet how long the cook takes.
private let unknownSeconds = 356_400.0

/// While the app sleeps nobody tells an activity how the food does.
private let trustedSeconds = 120.0

/// A cook on the lock screen, compiled into the app and into the widget. The cloud starts activities under this type's name,
/// with the fields that the app uses too: `src/platform/liveActivities/types.ts` says what they mean. An activity whose message
/// lacks a field that must be there would never show, so all may be missing.
struct LiveActivityAttributes: ActivityAttributes {
  struct ContentState: Codable, Hashable {
    var cookingState: String?
    /// Pairs of a segment's width and how much of it is filled.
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
  /// 1 for Celsius, 0 for Fahrenheit; missing where the cloud has started the activity.
  var tempUnit: Int?

  init(from decoder: Decoder) throws {
    let values = try decoder.container(keyedBy: CodingKeys.self)
    // Some appliances name their cooks, others number them.
    if let number = try? values.decode(Int.self, forKey: .sessionId) {
      sessionId = String(number)
    } else {
      sessionId = try? values.decode(String.self, forKey: .sessionId)
    }
    tempUnit = try? values.decode(Int.self, forKey: .tempUnit)
  }
}

extension LiveActivityAttributes.ContentState {
  /// How long the cook still takes, or how long the oven waits for somebody. A probe without an estimate has no time to show.
  var countdown: ClosedRange<Date>? {
    guard let updatedAt, let seconds = isRemoteStart == true ? ackRemainingTime : remainingCookingTime,
      seconds > 0, seconds < unknownSeconds
    else { return nil }
    let start = Date(timeIntervalSince1970: updatedAt)
    return start...start.addingTimeInterval(seconds)
  }

  /// From when on time and temperature aren't shown unless somebody has updated them. An oven that bakes for a set time keeps to
  /// it. While it heats up, or a probe is in the food, the time left is a guess.
  var staleDate: Date {
    let hasSetTime = cookingMethod != nil && cookingState == "cooking" && internalTemp == nil
    if hasSetTime, let countdown { return countdown.upperBound }
    let start = updatedAt.map { Date(timeIntervalSince1970: $0) } ?? Date()
    return start.addingTimeInterval(trustedSeconds)
  }
}
