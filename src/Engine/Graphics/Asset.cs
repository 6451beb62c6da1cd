namespace Pavuro.Engine;

/// <summary>
/// Data that many objects share: copies of scene objects use the same instance. Destroying it immediately frees its memory.
/// </summary>
public abstract class Asset : EngineObject
{
    public string Name { get; set; } = "";

    public void Destroy()
    {
        if (IsDestroyed)
            return;
        IsDestroyed = true;
        Released();
    }

    /// <summary>Called once, when the asset is destroyed.</summary>
    private protected virtual void Released() { }
}
