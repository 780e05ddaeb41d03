import ActivityKit
import SwiftUI
import WidgetKit

private typealias Cook = LiveActivityAttributes.ContentState

private let page = Color(red: 3 / 255, green: 9 / 255, blue: 6 / 255)
private let lime = Color(red: 65 / 255, green: 200 / 255, blue: 120 / 255)

/// Space between two segments of the progress bar.
private let gap: CGFloat = 4

/// Shows a running cook on the lock screen and in the Dynamic Island.
@main
struct CookActivity: Widget {
  var body: some WidgetConfiguration {
    ActivityConfiguration(for: LiveActivityAttributes.self) { context in
      VStack(alignment: .leading, spacing: 12) {
        HStack(spacing: 8) {
          Symbol(cook: context.state)
          Title(cook: context.state)
          Spacer(minLength: 8)
          Countdown(cook: context.state, isStale: context.isStale)
        }
        CookProgress(cook: context.state, unit: context.attributes.temperatureUnit, isStale: context.isStale)
      }
      .padding(16)
      .foregroundColor(.white)
      .activityBackgroundTint(page)
      .activitySystemActionForegroundColor(.white)
    } dynamicIsland: { context in
      DynamicIsland {
        DynamicIslandExpandedRegion(.leading) {
          Symbol(cook: context.state)
        }
        DynamicIslandExpandedRegion(.center) {
          Title(cook: context.state)
        }
        DynamicIslandExpandedRegion(.trailing) {
          Countdown(cook: context.state, isStale: context.isStale)
        }
        DynamicIslandExpandedRegion(.bottom) {
          CookProgress(cook: context.state, unit: context.attributes.temperatureUnit, isStale: context.isStale)
        }
      } compactLeading: {
        Symbol(cook: context.state)
      } compactTrailing: {
        Countdown(cook: context.state, isStale: context.isStale)
      } minimal: {
        Symbol(cook: context.state)
      }
      .keylineTint(lime)
    }
  }
}

private struct Symbol: View {
  let cook: Cook

  var body: some View {
    Image(systemName: cook.symbol)
      .foregroundColor(lime)
      .accessibilityHidden(true)
  }
}

private struct Title: View {
  let cook: Cook

  var body: some View {
    Text(cook.title)
      .font(.headline)
      .lineLimit(2)
      .minimumScaleFactor(0.8)
  }
}

/// Counts down without updates. Hidden if the last update is too old, because it would reach zero whatever the food
/// does.
private struct Countdown: View {
  let cook: Cook
  let isStale: Bool

  var body: some View {
    if !isStale, let countdown = cook.countdown {
      Text(timerInterval: countdown)
        .font(.headline)
        .monospacedDigit()
        .lineLimit(1)
        .minimumScaleFactor(0.7)
        .multilineTextAlignment(.trailing)
        // Without a limit, the text takes up all available width.
        .frame(maxWidth: 64)
    }
  }
}

/// Progress bar with a segment for each step, and the temperatures below it.
private struct CookProgress: View {
  let cook: Cook
  let unit: UnitTemperature?
  let isStale: Bool

  var body: some View {
    VStack(alignment: .leading, spacing: 8) {
      GeometryReader { space in
        HStack(spacing: 0) {
          ForEach(Array(cook.segments.enumerated()), id: \.offset) { _, segment in
            Segment(width: max(space.size.width * CGFloat(segment.width) - gap, 0), done: CGFloat(segment.done))
              .padding(.trailing, gap)
          }
        }
      }
      .frame(height: 6)
      .accessibilityHidden(true)
      if !isStale, let temperatures = cook.writeTemperatures(in: unit) {
        Text(temperatures)
          .font(.subheadline)
      }
    }
  }
}

private struct Segment: View {
  let width: CGFloat
  let done: CGFloat

  var body: some View {
    ZStack(alignment: .leading) {
      Capsule().fill(Color.white.opacity(0.25))
      Capsule().fill(lime).frame(width: width * done)
    }
    .frame(width: width)
  }
}
