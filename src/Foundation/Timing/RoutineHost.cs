using System.Collections;

namespace Pavuro.Foundation;

/// <summary>Runs the routines of code that isn't a component. Uses the most recently created host, or creates one.</summary>
public sealed class RoutineHost : Component
{
    public static Routine? Start(IEnumerator routine)
    {
        var host = SessionState.Find<RoutineHost>().OrNull() ?? SceneObject.Create("RoutineHost").Add<RoutineHost>();
        return host.StartRoutine(routine);
    }

    protected override void OnCreate() => SessionState.Set(this);
}
