/*
 * Carries an object's new rotation to event handlers, fixed at construction.
 */
namespace Pavuro.Client.World;

/// <param name="newRotation">In the world.</param>
public sealed class RotationChangedEventArgs(Quaternion newRotation) : EventArgs
{
    public Quaternion NewRotation { get; } = newRotation;
}
