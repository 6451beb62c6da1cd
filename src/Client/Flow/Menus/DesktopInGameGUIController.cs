/*
 * Switches parts of the HUD on and off. Callers drive the use prompt through ShowEUseIcon and
 * HideEUseIcon, while OnCreate decides the guest logo and the playtest button once. For a guest on
 * a listed website it also requests a logo, which StreamingAssetCallback shows when it arrives.
 */
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The HUD, which is shown above the world during play.</summary>
public sealed class DesktopInGameGUIController : Component
{
    /// <summary>Paths of streamed files.</summary>
    static readonly Dictionary<EmbeddedSite, string> logos = new() { [EmbeddedSite.Poki] = "Logos/Logo_Poki.png" };

    /// <summary>Has a <see cref="ShowUse"/> and an <see cref="InteractionPrompt"/> component.</summary>
    public required SceneObject Use { get; set; }

    /// <summary>Shown for guests.</summary>
    public required SceneObject TouristLogo { get; set; }

    /// <summary>The logo of the website on which a guest plays.</summary>
    public required Image Logo { get; set; }

    public required SceneObject LeaveEditPlayModeButton { get; set; }

    public void ShowEUseIcon(ShowUseOption option, int woId)
    {
        Use.SetActive(true);
        Use.Get<ShowUse>()!.CalculateUseGraphics(option, woId);
        // Stores the object's id, from which the prompt's own LateUpdate then follows the object.
        Use.Get<InteractionPrompt>()!.Show(woId);
    }

    public void HideEUseIcon() => Use.SetActive(false);

    protected override void OnCreate()
    {
        // A guest who has an edit mode UI gets the leave button instead of this logo.
        TouristLogo.SetActive(QBGameControllerBase.IsTouristSession && QBGameControllerBase.EditModeUI is null);
        LeaveEditPlayModeButton.SetActive(QBGameControllerBase.EditModeUI is not null);
        // Only Poki has an entry, so on other sites nothing is requested.
        if (QBGameControllerBase.IsTouristSession
            && logos.TryGetValue(QBGameControllerBase.Game.EmbeddedSiteConfigData.SiteEnum, out string? path))
            AsyncWWWManager.WWWRequest(new CachedGetRequest(Urls.StreamingAssets + path, StreamingAssetCallback,
                WWWRequestPriority.WaitUntilSyncronizingIsDone));
    }

    /// <summary>
    /// The answer may come after the HUD is gone, and the callback would then touch a destroyed
    /// Logo.
    /// </summary>
    protected override void OnDestroy() => AsyncWWWManager.UnsubscribeWWWRequest(StreamingAssetCallback);

    void StreamingAssetCallback(WebRequest request)
    {
        // A download without an error can still fail to decode; either way the logo is left as it
        // was.
        if (request.Error.Length > 0 || Texture.Decode(request.Bytes, RedactedUrl.Of(request.Url)) is not { } texture)
        {
            Log.Warning($"Streaming asset callback failed for referral logo: {request.Error}");
            return;
        }
        Logo.Sprite = texture;
        Logo.Object.SetActive(true);
    }
}
