declare module '*.mp4' {
  const video: number;
  export default video;
}
