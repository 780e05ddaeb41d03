import { type VideoPlayer, VideoView } from 'expo-video';
import { StyleSheet } from 'react-native';

/** Video without controls that fills its parent. */
export const FilledVideo = ({ player }: { player: VideoPlayer }) => (
  <VideoView
    player={player}
    nativeControls={false}
    playsInline={true}
    contentFit="cover"
    // Needed on Android, where other types of video surface can't overlap each other.
    surfaceType="textureView"
    style={styles.fill}
  />
);

const styles = StyleSheet.create({ fill: { position: 'absolute', width: '100%', height: '100%' } });
