import Foundation

extension LiveActivityAttributes {
  /// In which the app shows temperatures, as far as it has said.
  var temperatureUnit: UnitTemperature? {
    guard let tempUnit = tempUnit else { return nil }
    return tempUnit == 1 ? .celsius : .fahrenheit
  }
}

/// What of a cook is worth a glance.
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

  /// The food's temperature and its target, or those of an oven that nobody has put a probe into.
  func writeTemperatures(in unit: UnitTemperature?) -> String? {
    let isOven = cookingState == "preheating" || internalTemp == nil
    let pair = isOven ? [cavityTemp, targetCavityTemp] : [internalTemp, targetTemp]
    let known = pair.compactMap { $0 }.filter { $0 != 0 }
    return known.isEmpty ? nil : known.map { writeTemperature($0, in: unit) }.joined(separator: " → ")
  }

  /// The share of the bar that each step takes, and the share of the step that is done.
  var segments: [(width: Double, done: Double)] {
    let pairs = (progressBar ?? []).filter { $0.count == 2 && $0[0] > 0 }
    let total = pairs.reduce(0) { $0 + $1[0] }
    return pairs.map { (width: $0[0] / total, done: min(max($0[1] / 100, 0), 1)) }
  }
}

/// Nothing for the keys that a later cloud may send.
private func translate(_ key: String) -> String? {
  let text = Bundle.main.localizedString(forKey: key, value: nil, table: nil)
  return text == key ? nil : text
}

/// Without a unit in the one that the phone is set to.
private func writeTemperature(_ fahrenheit: Double, in unit: UnitTemperature?) -> String {
  let formatter = MeasurementFormatter()
  formatter.numberFormatter.maximumFractionDigits = 0
  let temperature = Measurement(value: fahrenheit, unit: UnitTemperature.fahrenheit)
  guard let unit = unit else { return formatter.string(from: temperature) }
  formatter.unitOptions = .providedUnit
  return formatter.string(from: temperature.converted(to: unit))
}
