namespace Pavuro.Client.UI;

/// <summary>Opens a popup with several pages when its button is clicked.</summary>
public sealed class PopupSlideshowCreator : Component
{
    public required SceneObject PopupSlideshow { get; set; }

    public void OnClick() => FindAbove<IUIStack>()?.Push(PopupSlideshow.Copy(), UIPushOption.InvisibleBlocker, null, UIGroupFlags.Popup);
}

/// <summary>Switches between the pages of a popup.</summary>
public sealed class PopupSlideshowController : Component
{
    int currentPage = 1;

    // Set by the template.

    public List<SceneObject> Pages { get; set; } = [];

    /// <summary>The parent of the controls that switch pages.</summary>
    public required SceneObject PageControls { get; set; }

    public required SceneObject PageRight { get; set; }

    public required SceneObject PageLeft { get; set; }

    public required Text CurrentPageText { get; set; }

    /// <summary>Whether the page controls are visible on the last page.</summary>
    public bool LastPageHasPageControls { get; set; } = true;

    /// <param name="direction">-1 for the previous page, 1 for the next.</param>
    public void PageTurned(int direction)
    {
        Pages[currentPage - 1].SetActive(false);
        currentPage += direction;
        Pages[currentPage - 1].SetActive(true);
        CurrentPageText.Value = $"{currentPage}/{Pages.Count}";
        if (!LastPageHasPageControls)
            PageControls.SetActive(currentPage < Pages.Count);
        PageLeft.SetActive(currentPage > 1);
        PageRight.SetActive(currentPage < Pages.Count);
    }

    protected override void Start() => PageTurned(0);
}
