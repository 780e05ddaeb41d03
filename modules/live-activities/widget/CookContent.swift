import Foundation

extension LiveActivityAttributes {
  /// The app's unit for temperatures. Nil if the activity doesn't contain it.
  var temperatureUnit: UnitTemperature? {
    guard let tempUnit = tempUnit else { return nil }
    return tempUnit == 1 ? .celsius : .fahrenheit
  }
}

/// The symbol, texts and progress that an activity shows.
extension LiveActivityAttributes.ContentState {
  var symbol: String { cookingMethod == nil ? "thermometer.medium" : "oven.fill" }

  var title: String {
    if errorType == "probe_docked" { return translate("undockProbe") ?? "" }
    if isRemoteStart == true { return translate("tapOven") ?? "" }
    if let step = currentStep?.translationKey.flatMap(translate) { return step }
    if let step = nextStep?.translationKey.flatMap(translate) {
      return String(format: translate("next") ?? "%@", step)
    }
    return translate(cookingState == "preheating" ? "stepPreheating" : "cooking") ?? ""
  }

  /// Returns the current temperature and the target: the food's, or the oven's while it preheats or if there is no
  /// probe.
  func writeTemperatures(in unit: UnitTemperature?) -> String? {
    let isOven = cookingState == "preheating" || internalTemp == nil
    let pair = isOven ? [cavityTemp, targetCavityTemp] : [internalTemp, targetTemp]
    let known = pair.compactMap { $0 }.filter { $0 != 0 }
    return known.isEmpty ? nil : known.map { writeTemperature($0, in: unit) }.joined(separator: " → ")
  }

  /// For each step, its share of the bar's width and how much of the step is done. Both are from 0 to 1.
  var segments: [(width: Double, done: Double)] {
    let pairs = (progressBar ?? []).filter { $0.count == 2 && $0[0] > 0 }
    let total = pairs.reduce(0) { $0 + $1[0] }
    return pairs.map { (width: $0[0] / total, done: min(max($0[1] / 100, 0), 1)) }
  }
}

/// Returns nil for unknown keys, which a later version of the cloud may send.
private func translate(_ key: String) -> String? {
  let text = Bundle.main.localizedString(forKey: key, value: nil, table: nil)
  return text == key ? nil : text
}

/// If `unit` is nil, uses the unit that is set on the phone.
private func writeTemperature(_ fahrenheit: Double, in unit: UnitTemperature?) -> String {
  let formatter = MeasurementFormatter()
  formatter.numberFormatter.maximumFractionDigits = 0
  let temperature = Measurement(value: fahrenheit, unit: UnitTemperature.fahrenheit)
  guard let unit = unit else { return formatter.string(from: temperature) }
  formatter.unitOptions = .providedUnit
  return formatter.string(from: temperature.converted(to: unit))
}
