namespace Pavuro.Client.Cameras;

public abstract partial class PlaymodeCamera
{
    /// <summary>
    /// Computes how far the look-at point lags behind: the rise in 1/30 second, at the average speed of the last 1/6 second.
    /// </summary>
    sealed class SmoothLookAt
    {
        const float Memory = 5 * TunedFrame.Seconds, MaxMag = 30;

        readonly Queue<(float Rise, float Seconds)> samples = new();
        float rise, seconds;

        internal Vector3 GetCurrentLookAt(Vector3 velocity)
        {
            if (Time.Delta > 0)
                Add(velocity.Y * Time.Delta, Time.Delta);
            if (seconds <= 0)
                return Vector3.Zero;
            // The oldest sample only counts in part, for the time that is still in range. Otherwise the average would jump when it is
            // removed.
            var (oldRise, oldSeconds) = samples.Peek();
            float tooOld = MathF.Max(0, seconds - Memory) / oldSeconds;
            float mean = (rise - oldRise * tooOld) / (seconds - oldSeconds * tooOld);
            return new(0, Math.Clamp(mean * TunedFrame.Seconds, -MaxMag, MaxMag), 0);
        }

        internal void Clear()
        {
            samples.Clear();
            rise = seconds = 0;
        }

        void Add(float newRise, float newSeconds)
        {
            samples.Enqueue((newRise, newSeconds));
            rise += newRise;
            seconds += newSeconds;
            while (samples.Count > 1 && seconds - samples.Peek().Seconds >= Memory)
            {
                var old = samples.Dequeue();
                rise -= old.Rise;
                seconds -= old.Seconds;
            }
        }
    }
}
