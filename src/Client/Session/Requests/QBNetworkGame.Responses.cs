/*
 * Binds the server's answers to what the client does with them. RegisterResponses gives each
 * operation code a handler in operationResponseHandling, which later calls it with the answer. The
 * handlers read the return code through IsDone, then change the session's state, pass the result
 * to a manager or the player, or raise one of the events for the screens. Publishing goes one step
 * further: after a success it is also reported to the session service by a web request.
 */
using Pavuro.Client.Onboarding;
using Pavuro.Client.Themes;
using Pavuro.Network;

namespace Pavuro.Client.Session;

/// <summary>What the server answers to operations. Return code 0 means done.</summary>
public sealed partial class QBNetworkGame
{
    /// <summary>
    /// Return codes that OnPublishPlanetResponse tells apart; other handlers only distinguish 0
    /// from the rest.
    /// </summary>
    const short notAuthorised = -2, undefinedFailure = -1;

    /// <summary>The answers to purchases: return code, and what the server tells about it, if anything.</summary>
    public event Action<int, IDictionary<byte, object?>?>? PurchaseProductResponseHandler;

    /// <summary>How publishing went, in words for the player.</summary>
    public event Action<string>? OnPublishedPlanet;

    // Whether it was done.

    public event Action<bool>? ScreenshotUploaded, OnItemAddedToWorld, OnMarketPlaceActionComplete, OnSetAvatarAccessoryResponse;

    // Done or not.

    public event Action? OnActiveAvatarSet, OnAccessoryUnequipped;

    /// <summary>
    /// Run this once for each operationResponseHandling, before answers arrive: a second run would
    /// throw at the first code, because a code takes one handler.
    /// </summary>
    void RegisterResponses()
    {
        On(QBOperationCodes.Join, OnJoinAnswer);

        On(QBOperationCodes.UnregisterWorldObject, answer => OnUnregisterWorldObjectResponse(answer.Parameters.Get<int>(Param.Object), IsDone(answer)));
        // Success needs no action here; a refusal is only logged, and the local object is not
        // rolled back by this handler.
        On(QBOperationCodes.UpdateWorldObjectData, answer =>
        {
            if (!IsDone(answer))
                Log.Error("UpdateWorldObjectData FAILED on server!");
        });
        On(QBOperationCodes.TransferOwnership, answer => WorldObjectClientManager.TransferOwnershipResponse(
            answer.Parameters.Get<int>(Param.Object), answer.Parameters.Get<int>(Param.Owner), IsDone(answer)));
        On(QBOperationCodes.LockHierarchy, answer => WorldObjectClientManager.LockHierarchyResponse(
            answer.Parameters.Get<int>(Param.Object), answer.Parameters.Get<bool>(Param.Locks), IsDone(answer)));
        On(QBOperationCodes.TransferWorldObjectsToGroup, answer => WorldObjectClientManager.HandleTransferWorldObjectsToGroup(IsDone(answer)));
        On(QBOperationCodes.CloneWorldObjectTree, OnCloneResponse);
        On(QBOperationCodes.CloneWorldObjectTreeWithPosition, OnCloneResponse);

        // Taking a seat and spawning a vehicle with its driver end alike, with the player in a
        // seat or not, so both answers go to the same method.
        On(QBOperationCodes.AttachWorldObjectToSeat, answer => PlayerController.HandleAttachWorldObjectToSeat(IsDone(answer)));
        On(QBOperationCodes.SpawnVehicleWithDriver, answer => PlayerController.HandleAttachWorldObjectToSeat(IsDone(answer)));
        On(QBOperationCodes.DetachWorldObjectFromVehicle, answer => PlayerController.HandleDetachWorldObjectFromVehicle(IsDone(answer)));
        On(QBOperationCodes.CreateSpawnRole, answer =>
        {
            if (!IsDone(answer))
                LocalPlayer.CreateSpawnRoleFailed();
        });

        On(QBOperationCodes.PurchaseProduct, OnPurchaseProductResponse);
        // Goes by the presence of the amount, not by the return code: an answer without Param.Gold
        // leaves the player's gold as it is.
        On(QBOperationCodes.UpdateGold, answer =>
        {
            if (answer.Parameters.TryGet(Param.Gold, out int gold))
                LocalPlayer.SetGold(gold);
        });
        On(QBOperationCodes.ClaimPlayingNewGameRewardedGold, answer =>
        {
            if (!IsDone(answer))
                Log.Error("Failed to claim gold");
        });
        On(QBOperationCodes.SetFirstTimeEvent, answer =>
        {
            // The parameters are read after the check, so a refused event never reaches
            // FirstTimeEventManager.
            if (IsDone(answer))
                FirstTimeEventManager.OnFirstTimeEventResponse(
                    answer.Parameters.Get<FirstTimeEvent>(Param.Id), answer.Parameters.Get<XPRewardType>(Param.XpRewardType));
        });
        On(QBOperationCodes.RequestFriendshipByProfileID, answer => OnRequestFriendshipResponse(answer.ReturnCode));

        On(QBOperationCodes.AddItemToWorld, answer => OnItemAddedToWorld?.Invoke(IsDone(answer)));
        On(QBOperationCodes.AddWorldObjectToInventory, OnAddItemToInventory);
        // A code can have one handler, so the two steps for this answer are joined in one lambda.
        // If the first throws, the second is skipped.
        On(QBOperationCodes.AddWorldObjectToInventoryDev, answer =>
        {
            OnAddItemToInventory(answer);
            OnAddWorldObjectToInventoryResponseDev(answer);
        });
        On(QBOperationCodes.AddItemToMarketPlace, OnAddItemToMarketPlaceResponse);
        On(QBOperationCodes.RemoveItemFromMarketPlace, answer => OnMarketPlaceActionComplete?.Invoke(IsDone(answer)));
        On(QBOperationCodes.AddAvatarToAvatarShopInventory, answer => OnMarketPlaceActionComplete?.Invoke(IsDone(answer)));
        On(QBOperationCodes.DeleteAvatarFromShopInventory, answer => OnMarketPlaceActionComplete?.Invoke(IsDone(answer)));

        // The event carries no result, and the return code is not looked at: listeners learn that
        // the answer has come, not how it went.
        On(QBOperationCodes.SetActiveAvatar, _ => OnActiveAvatarSet?.Invoke());
        On(QBOperationCodes.SetAvatarAccessorySlot, answer =>
        {
            // Listeners are told of failures too, before the error is logged.
            OnSetAvatarAccessoryResponse?.Invoke(IsDone(answer));
            if (!IsDone(answer))
                Log.Error("SetAvatarAccessorySlot operation failed");
        });
        On(QBOperationCodes.UnEquipAccessory, _ => OnAccessoryUnequipped?.Invoke());

        On(QBOperationCodes.PublishPlanet, OnPublishPlanetResponse);
        On(QBOperationCodes.UploadBytes, answer => DataUploadManager.OnUploadBytes(answer.ReturnCode));
        On(QBOperationCodes.UploadScreenshot, answer => ScreenshotUploaded?.Invoke(IsDone(answer)));
        // Listeners are called after a failure as well, with an empty array, so they needn't
        // handle null for that case. The JSON is read only when the answer is a success.
        On(QBOperationCodes.GetThemesData, answer => ThemeSelection.CallbackHandler.OnThemeDataReceived?.Invoke(
            IsDone(answer) ? JsonText.Read<ThemeData[]>(answer.Parameters.Get<string>(Param.MetaData)) : []));

        void On(QBOperationCodes code, Action<OperationResponse> handler) => operationResponseHandling.On(code, handler);
    }

    static bool IsDone(OperationResponse answer) => answer.ReturnCode == 0;

    /// <summary>
    /// The object leaves the world when the server agrees, not when the request is sent. After a
    /// refusal the manager is told instead, and the world is left alone.
    /// </summary>
    void OnUnregisterWorldObjectResponse(int id, bool isDone)
    {
        if (!isDone)
            WorldObjectClientManager.OnUnregisterWorldObjectRefused(id);
        else if (!World.OnUnregisterWorldObject(id))
            Log.Warning("OnUnregisterWorldObjectResponse failed!");
    }

    void OnCloneResponse(OperationResponse answer) =>
        WorldObjectClientManager.OnCloneWorldObjectTreeResponse(IsDone(answer), answer.Parameters.Get<int>(Param.Object));

    /// <summary>
    /// The order matters: listeners hear of the result first, then the credentials are refreshed,
    /// then the gold is set. If a listener throws, the last two steps don't happen, because the
    /// exception leaves this method.
    /// </summary>
    void OnPurchaseProductResponse(OperationResponse answer)
    {
        if (PurchaseProductResponseHandler is { } handler)
        {
            // The product is optional in the answer; listeners get null when it is missing.
            handler(answer.ReturnCode, answer.Parameters.GetOr<ParameterTable?>(Param.Product, null));
            RefreshCredentials();
        }
        // Doesn't depend on a listener: a successful purchase updates the gold even when no screen
        // is waiting for it.
        if (IsDone(answer))
            LocalPlayer.SetGold(answer.Parameters.Get<int>(Param.Gold));
    }

    /// <summary>
    /// On success the inventory entry gets its shop number before the event is raised, so listeners
    /// already find it there. Without a repository that step is skipped, and the event still
    /// follows.
    /// </summary>
    void OnAddItemToMarketPlaceResponse(OperationResponse answer)
    {
        if (IsDone(answer))
            EditModeUI.PlayerInventoryRepository?.UpdateShopInventoryID(
                answer.Parameters.Get<int>(Param.Item), answer.Parameters.Get<int>(Param.ShopItem));
        else
            Log.Warning("Failed to add item to shop");
        OnMarketPlaceActionComplete?.Invoke(IsDone(answer));
    }

    void OnPublishPlanetResponse(OperationResponse answer)
    {
        // The |= keeps an earlier success: if the world is already published and a later attempt
        // returns -1, IsPublished stays true.
        IsPublished |= IsDone(answer);
        // Each return code yields a text, so listeners are called whatever the outcome; 5, for
        // example, falls to the last case. The text is translated before it is passed on.
        OnPublishedPlanet?.Invoke(TM._(answer.ReturnCode switch
        {
            0 => "Successfully published planet",
            undefinedFailure => "Undefined fail!",
            notAuthorised => "You are not authorized to publish this planet",
            _ => "Unhandled returnCode",
        }));
        // Comes after the event, so a problem with reporting can't keep the player from seeing the
        // result.
        if (IsDone(answer))
            ReportPublishing(QBGameControllerBase.GameSessionData!);
    }

    /// <summary>The session service shows published games. The player's token goes nowhere but there, and not where others can read it.</summary>
    static void ReportPublishing(GameSessionData session)
    {
        // An empty address means there is nowhere to report to and gives only a warning. Otherwise
        // it must be absolute and use https, unless it points to this machine: plain http passes
        // for localhost but is refused for another host.
        if (session.gamePublishedURL.Length == 0)
            Log.Warning("s.gamePublishedURL is null or empty string");
        else if (!Uri.TryCreate(session.gamePublishedURL, UriKind.Absolute, out var address) || (address.Scheme != Uri.UriSchemeHttps && !address.IsLoopback))
            Log.Error("The address to report published games to isn't safe.");
        else
            SendForm(session);
    }

    /// <summary>
    /// Call this through ReportPublishing, which checks the address first; nothing is checked here,
    /// and the form contains the player's token.
    /// </summary>
    static void SendForm(GameSessionData session)
    {
        var form = new WebForm();
        form.Add("token", session.token);
        form.Add("profile_id", $"{session.profileID}");
        form.Add("planet_id", $"{session.planetID}");
        AsyncWWWManager.WWWRequest(new PostRequest(session.gamePublishedURL, form, null, WWWRequestPriority.ExecuteWhileSyncronizing));
    }
}
