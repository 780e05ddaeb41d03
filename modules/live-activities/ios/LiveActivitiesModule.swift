import ActivityKit
import ExpoModulesCore

private typealias CookActivity = Activity<LiveActivityAttributes>

private let tokenEvent = "onPushToStartToken"

/// Shows cooks on the lock screen. Attributes and content arrive as JSON, in the same form as the cloud sends them.
public final class LiveActivitiesModule: Module {
  private var tokenObserver: Task<Void, Never>?

  public func definition() -> ModuleDefinition {
    Name("LiveActivities")

    Events(tokenEvent)

    Function("isEnabled") { () -> Bool in
      ActivityAuthorizationInfo().areActivitiesEnabled
    }

    Function("isFrequentUpdatesEnabled") { () -> Bool in
      ActivityAuthorizationInfo().frequentPushesEnabled
    }

    Function("getActivities") { () -> [[String: String]] in
      CookActivity.activities.map { describeActivity($0) }
    }

    Function("getPushToStartToken") { () -> String in
      readPushToStartToken()
    }

    AsyncFunction("start") { (attributes: String, content: String) -> String in
      try startActivity(attributes: attributes, content: content)
    }

    AsyncFunction("update") { (id: String, content: String) in
      try await updateActivity(id, content: content)
    }

    AsyncFunction("end") { (id: String) in
      await endActivity(id)
    }

    OnStartObserving(tokenEvent) {
      observeToken()
    }

    OnStopObserving(tokenEvent) {
      tokenObserver?.cancel()
      tokenObserver = nil
    }
  }

  private func observeToken() {
    guard #available(iOS 17.2, *) else { return }
    tokenObserver = Task {
      // Send the current token first, because the system only reports changes.
      var known = readPushToStartToken()
      if !known.isEmpty {
        sendEvent(tokenEvent, ["token": known])
      }
      for await data in CookActivity.pushToStartTokenUpdates {
        let token = writeToken(data)
        if token != known {
          known = token
          sendEvent(tokenEvent, ["token": token])
        }
      }
    }
  }
}

private func readPushToStartToken() -> String {
  guard #available(iOS 17.2, *), let token = CookActivity.pushToStartToken else { return "" }
  return writeToken(token)
}

private func writeToken(_ token: Data) -> String {
  token.map { String(format: "%02x", $0) }.joined()
}

/// Activities that the system has ended count as dismissed, although they may still be on the lock screen. The system
/// ends each activity after eight hours.
private func describeActivity(_ activity: CookActivity) -> [String: String] {
  let isOver = activity.activityState == .ended || activity.activityState == .dismissed
  return [
    "id": activity.id,
    "state": isOver ? "dismissed" : "active",
    "sessionId": activity.attributes.sessionId ?? "",
  ]
}

private func startActivity(attributes: String, content: String) throws -> String {
  let activity = try CookActivity.request(
    attributes: JSONDecoder().decode(LiveActivityAttributes.self, from: Data(attributes.utf8)),
    content: readContent(content),
    pushType: nil
  )
  return activity.id
}

private func updateActivity(_ id: String, content: String) async throws {
  let content = try readContent(content)
  for activity in CookActivity.activities where activity.id == id {
    await activity.update(content)
  }
}

private func endActivity(_ id: String) async {
  for activity in CookActivity.activities where activity.id == id {
    await activity.end(nil, dismissalPolicy: .immediate)
  }
}

private func readContent(_ json: String) throws -> ActivityContent<LiveActivityAttributes.ContentState> {
  let state = try JSONDecoder().decode(LiveActivityAttributes.ContentState.self, from: Data(json.utf8))
  return ActivityContent(state: state, staleDate: state.staleDate)
}
