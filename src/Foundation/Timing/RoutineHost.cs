using System.Collections;

namespace Pavuro.Foundation;

/// <summary>Runs the routines of code that has no component of its own. The last one made serves; without one, one is made.</summary>
public sealed class RoutineHost : Component
{
    public static Routine? Start(IEnumerator routine)
    {
        var host = SessionState.Find<RoutineHost>().OrNone() ?? SceneObject.Create("RoutineHost").Add<RoutineHost>();
        return host.StartRoutine(routine);
    }

    protected override void OnCreate() => SessionState.Set(this);
}
