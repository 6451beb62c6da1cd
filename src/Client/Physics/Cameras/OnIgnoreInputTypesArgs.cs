/*
 * Carries an IgnoreInputTypes value to event handlers, fixed at construction.
 */
namespace Pavuro.Client.Physics;

public sealed class OnIgnoreInputTypesArgs(IgnoreInputTypes inputTypes) : EventArgs
{
    public IgnoreInputTypes InputTypes { get; } = inputTypes;
}
