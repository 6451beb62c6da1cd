using System.Collections;

namespace Pavuro.Foundation;

public static class WaitForFrames
{
    /// <summary>A routine that calls back after so many frames; with 0 inside the call that starts it.</summary>
    public static IEnumerator Frames(int frameCount, Action callback)
    {
        for (; frameCount > 0; frameCount--)
            yield return null;
        callback();
    }
}
