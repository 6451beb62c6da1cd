namespace Pavuro.Client.Cameras;

public abstract partial class PlaymodeCamera
{
    /// <summary>How far the look-at point lags behind: a thirtieth of a second's rise, at the mean speed of the last sixth.</summary>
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
            // Of the oldest sample only the part counts that isn't too old yet, so that none drops out with a jerk.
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
