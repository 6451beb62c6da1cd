namespace Pavuro.Engine;

/// <summary>Data that many objects share: copies of scene objects point to the same one. Destroying frees it at once.</summary>
public abstract class Asset : EngineObject
{
    public string Name { get; set; } = "";

    public void Destroy()
    {
        if (IsGone)
            return;
        IsGone = true;
        Released();
    }

    /// <summary>Called once, when the asset is destroyed.</summary>
    private protected virtual void Released() { }
}
