Pod::Spec.new do |s|
  s.name = 'MonotonicClock'
  s.version = '1.0.0'
  s.summary = 'A clock that nobody sets and that runs on while the phone sleeps'
  s.author = 'Torvel'
  s.homepage = 'https://localhost'
  s.license = 'UNLICENSED'
  s.platforms = { :ios => '16.4' }
  s.swift_version = '5.9'
  s.source = { :path => '.' }
  s.source_files = '*.swift'
  s.static_framework = true
  s.dependency 'ExpoModulesCore'
end
