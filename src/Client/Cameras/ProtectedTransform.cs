/*
 * Hands reads straight to the wrapped transform and checks each write first. A value that fails
 * the check is dropped: the transform keeps what it had, an error with the property's name is
 * logged, and the caller gets no exception. Each property is checked by itself, so a rejected
 * rotation doesn't hold back a valid position.
 */
namespace Pavuro.Client.Cameras;

/// <summary>Wraps a transform and rejects invalid numbers such as NaN.</summary>
public sealed class ProtectedTransform(Transform transform)
{
    public Vector3 LocalPosition
    {
        get => transform.LocalPosition;
        set
        {
            if (IsValid(value, "localPosition"))
                transform.LocalPosition = value;
        }
    }

    public Vector3 Position
    {
        get => transform.Position;
        set
        {
            if (IsValid(value, "position"))
                transform.Position = value;
        }
    }

    public Quaternion LocalRotation
    {
        get => transform.LocalRotation;
        set
        {
            if (IsValid(value, "localRotation"))
                transform.LocalRotation = value;
        }
    }

    public Quaternion Rotation
    {
        get => transform.Rotation;
        set
        {
            if (IsValid(value, "rotation"))
                transform.Rotation = value;
        }
    }

    public Vector3 LocalScale
    {
        get => transform.LocalScale;
        set
        {
            if (IsValid(value, "localScale"))
                transform.LocalScale = value;
        }
    }

    /// <summary>
    /// The right side runs only for an invalid value, so a valid one logs nothing.
    /// </summary>
    static bool IsValid(Vector3 value, string name) => MathFunctions.IsVectorFloatsValid(value) || ReportInvalid(name);

    static bool IsValid(Quaternion value, string name) => MathFunctions.IsQuaternionFloatsValid(value) || ReportInvalid(name);

    /// <summary>
    /// Returns false so that the checks above can use it as their result.
    /// </summary>
    static bool ReportInvalid(string name)
    {
        Log.Error($"{name} invalid");
        return false;
    }
}
