import { Animated, StyleSheet, View } from 'react-native';
import type * as OnPhones from './sweep';

const standing = new Animated.Value(0);

/** The browser moves the band by itself, also while the app is busy. */
export const useSweep: typeof OnPhones.useSweep = () => standing;

export const Band: typeof OnPhones.Band = ({ x, width, image }) => (
  <View style={[styles.band, { left: -x, width, backgroundImage: image }]} />
);

const motion = {
  animationKeyframes: {
    from: { transform: 'translateX(-100%)' },
    to: { transform: 'translateX(100%)' },
  },
  animationDuration: '3s',
  animationTimingFunction: 'ease-in-out',
  animationIterationCount: 'infinite',
};

const styles = StyleSheet.create({ band: { position: 'absolute', top: 0, bottom: 0, ...motion } });
