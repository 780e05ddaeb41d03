Pod::Spec.new do |s|
  s.name = 'LiveActivities'
  s.version = '1.0.0'
  s.summary = 'Cooks on the lock screen'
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
