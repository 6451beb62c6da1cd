using Pavuro.Client.Session;

namespace Pavuro.Client.Roles;

/// <summary>The last safe positions of the player, where the avatar can be revived.</summary>
public sealed class ReviveState
{
    const float MinDistanceBetweenSafePositions = 3;
    const int MaxNumberOfSafePositions = 3;

    /// <summary>The oldest first.</summary>
    readonly List<SafeSpotData> safePositions = [];

    int selected;
    float savesFrom;

    public bool CanSafelySpawn => safePositions.Count > 0;

    public IReadOnlyList<SafeSpotData> GetSafeGroundedPositions => safePositions;

    /// <summary>The selected position. Setting it adds a position, but only if that is far enough from the newest.</summary>
    public SafeSpotData? SafeGroundedData
    {
        get => selected < safePositions.Count ? safePositions[selected] : null;
        set
        {
            if (value is not { } spot || !QBClientSettings.ReviveEnabled || Time.Now < savesFrom
                || CanSafelySpawn && Vector3.Distance(safePositions[^1].Position, spot.Position) <= MinDistanceBetweenSafePositions)
                return;
            if (safePositions.Count == MaxNumberOfSafePositions)
            {
                selected = MaxNumberOfSafePositions / 2;
                safePositions.RemoveAt(0);
            }
            safePositions.Add(spot);
        }
    }

    public void ResetSafePostions()
    {
        selected = 0;
        safePositions.Clear();
    }

    /// <summary>Ignores new positions for the given number of seconds.</summary>
    public void SuppressSafeSpotSaving(float seconds) => savesFrom = Time.Now + seconds;

    /// <summary>Ignores an invalid index.</summary>
    public void SetSafeGroundedDataIndex(int index)
    {
        Log.Info($"Set safe spot grounded index: {index} / {safePositions.Count}");
        if (index < safePositions.Count)
            selected = index;
    }
}

/// <summary>A position, with the avatar's rotation and the view at that moment.</summary>
public readonly record struct SafeSpotData(Vector3 Position, Quaternion Rotation, Vector3 CameraPosition, Quaternion CameraRotation);
