using System.Collections;

namespace Pavuro.Foundation;

/// <summary>Routines that animate a value linearly from one number to another and end exactly at the second.</summary>
public static class pTween
{
    public static IEnumerator To(float duration, Action<float> callback) => To(duration, 0, 1, callback);

    public static IEnumerator To(float duration, float startValue, float endValue, Action<float> callback) =>
        Run(static () => Time.NowExact, duration, startValue, endValue, callback);

    /// <summary>Continues while the game is paused.</summary>
    public static IEnumerator RealtimeTo(float duration, float startValue, float endValue, Action<float> callback) =>
        Run(static () => Time.Real, duration, startValue, endValue, callback);

    public static void WorkerTo(float duration, Action<float> callback) => WorkerTo(duration, 0, 1, callback);

    /// <summary>Runs on its own object, so that it continues if the caller is destroyed.</summary>
    public static void WorkerTo(float duration, float startValue, float endValue, Action<float> callback) =>
        SceneObject.Create("Tween").Add<Worker>().To(duration, startValue, endValue, callback);

    static IEnumerator Run(Func<double> clock, float duration, float startValue, float endValue, Action<float> callback)
    {
        double start = clock();
        for (double now = start; now < start + duration; now = clock())
        {
            callback(Numbers.Lerp(startValue, endValue, (float)((now - start) / duration)));
            yield return null;
        }
        callback(endValue);
    }
}
