using System.Collections;

namespace Pavuro.Foundation;

/// <summary>Leads one value to its end and then takes its object away.</summary>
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
