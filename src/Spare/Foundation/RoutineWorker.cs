/*
 * RunRoutineAndDestroy wraps the given routine in Run, which waits for it to finish before
 * destroying the object.
 */
using System.Collections;

namespace Pavuro.Spare;

/// <summary>Runs one routine, then destroys its object.</summary>
public sealed class RoutineWorker : Component
{
    public void RunRoutineAndDestroy(IEnumerator routine) => StartRoutine(Run(routine));

    public IEnumerator Run(IEnumerator routine)
    {
        yield return StartRoutine(routine);
        Object.Destroy();
    }
}
