namespace Pavuro.Client.UI;

/// <summary>A button that shows several pages, one after the other.</summary>
public sealed class PopupSlideshowCreator : Component
{
    public required SceneObject PopupSlideshow { get; set; }

    public void OnClick() => FindAbove<IUIStack>()?.Push(PopupSlideshow.Copy(), UIPushOption.InvisibleBlocker, null, UIGroupFlags.Popup);
}

/// <summary>Leads through the pages of a popup.</summary>
public sealed class PopupSlideshowController : Component
{
    int currentPage = 1;

    // The template names these.

    public List<SceneObject> Pages { get; set; } = [];

    /// <summary>All that turns pages.</summary>
    public required SceneObject PageControls { get; set; }

    public required SceneObject PageRight { get; set; }

    public required SceneObject PageLeft { get; set; }

    public required Text CurrentPageText { get; set; }

    /// <summary>Off: on the last page there is nothing to turn any more.</summary>
    public bool LastPageHasPageControls { get; set; } = true;

    /// <param name="direction">-1 back, 1 on.</param>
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
