namespace Pavuro.Client.ProgressionScreens;

/// <summary>An element of a long row that is expensive while it is shown.</summary>
public interface IGamePassShopContent
{
    void Activate();

    void Deactivate();
}

/// <summary>Activates only the elements of a long row that are close to the visible part.</summary>
public sealed class GamePassesShopContentCuller : Component
{
    readonly List<IGamePassShopContent> contents = [];

    public required ScrollView View { get; set; }

    /// <summary>The maximum number of active elements.</summary>
    public int MaxSelectionElementsOnScreen { get; set; } = 12;

    public void AddContentElement(IGamePassShopContent content) => contents.Add(content);

    /// <summary>Call this when all elements have been added.</summary>
    public void Initialize() => Show(0);

    protected override void OnCreate() => View.Changed += position =>
        Show((int)MathF.Floor((int)(position.X * contents.Count) - MaxSelectionElementsOnScreen * 0.5f));

    void Show(int start)
    {
        for (int i = 0; i < contents.Count; i++)
            if (i >= start && i < start + MaxSelectionElementsOnScreen)
                contents[i].Activate();
            else
                contents[i].Deactivate();
    }
}
