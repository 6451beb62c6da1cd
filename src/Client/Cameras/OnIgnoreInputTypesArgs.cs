/*
 * Carries the input types that cameras must ignore to their HandleIgnoreInputTypes.
 */
namespace Pavuro.Client.Cameras;

public sealed class OnIgnoreInputTypesArgs(IgnoreInputTypes inputTypes) : EventArgs
{
    public IgnoreInputTypes InputTypes { get; } = inputTypes;
}
