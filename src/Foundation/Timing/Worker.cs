/*
 * Runs a pTween routine on this component and destroys its whole object after the tween's last
 * callback, so the object should hold nothing that must outlive the animation.
 */
using System.Collections;

namespace Pavuro.Foundation;

/// <summary>Animates one value and then destroys its object.</summary>
public sealed class Worker : Component
{
    public void To(float duration, float startValue, float endValue, Action<float> callback) =>
        StartRoutine(DoTo(duration, startValue, endValue, callback));

    public IEnumerator DoTo(float duration, float startValue, float endValue, Action<float> callback)
    {
        yield return StartRoutine(pTween.To(duration, startValue, endValue, callback));
        Object.Destroy();
    }
}
