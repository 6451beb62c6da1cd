namespace Pavuro.Engine;

/// <summary>Told once when a placement goes stale; reading the placement arms it again.</summary>
interface ITransformWatcher
{
    void TransformChanged();
}
