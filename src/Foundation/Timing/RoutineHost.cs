using System.Collections;

namespace Pavuro.Foundation;

/// <summary>Runs the routines of code that has no component of its own. The last one made serves; without one, one is made.</summary>
public sealed class RoutineHost : Component
{
    static RoutineHost? instance;

    public static Routine? Start(IEnumerator routine)
    {
        if (instance == null)
            SceneObject.Create("RoutineHost").Add<RoutineHost>();
        return instance!.StartRoutine(routine);
    }

    protected override void OnCreate() => instance = this;
}
