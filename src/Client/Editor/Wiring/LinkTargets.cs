using System.Runtime.InteropServices;
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// The possible targets of a link. The nearest ones glow, even behind walls, and the link snaps to the one next to the pointer.
/// </summary>
sealed class LinkTargets(LinkSource source, SelectionController selection)
{
    /// <summary>Maximum number of glowing targets, and of objects to check for each search, because detecting loops is slow.</summary>
    const int MaxEnds = 40, MaxChecked = 150;

    const float MaxDistance = 60, SecondsBetweenLooks = 0.5f;

    /// <summary>Large worlds have 20,000 objects.</summary>
    const int LooksPerFrame = 2000;

    /// <summary>Snapping distance relative to the screen height.</summary>
    const float SpringShare = 0.045f;

    /// <summary>In meters, and the minimum relative to the distance from the camera.</summary>
    const float Size = 1.1f, MinSize = 0.06f, GlowSize = 1.25f, ChosenSize = 1.5f;

    const float BreathSeconds = 0.7f, Breath = 0.15f;

    readonly WorldMarkers glows = WorldMarkers.Create("soft", WorldMarkers.Lowest),
        rings = WorldMarkers.Create("ring", WorldMarkers.Highest);

    /// <summary>The objects that haven't been checked in this search. They are checked from the end.</summary>
    readonly List<QBWorldObjectClient> round = [];
    readonly List<(float Distance, QBWorldObjectClient Wo)> near = [];
    readonly List<(int Id, Vector3 Socket)> ends = [];
    float nextLook;

    /// <summary>The object under the pointer that can't be linked, and the reason.</summary>
    internal (QBWorldObjectClient Wo, LinkFit Reason)? Refused { get; private set; }

    static QBWorldObjectClientManagerNetwork Registry => QBGameControllerBase.WOCM;

    static Camera Eye => MainCameraManager.Instance.MainCamera;

    /// <summary>Call this once a frame.</summary>
    /// <returns>The object that the link snaps to, or null.</returns>
    internal QBWorldObjectClient? Update()
    {
        if (round.Count == 0 && Time.Now >= nextLook)
        {
            round.AddRange(Registry.WorldObjects.Values);
            nextLook = Time.Now + SecondsBetweenLooks;
        }
        if (round.Count > 0)
            Look();
        Refused = null;
        var chosen = Interface.IsPointerOver ? null : FindNext() ?? FindPointed();
        Show(chosen);
        return chosen;
    }

    internal void End()
    {
        glows.OrNull()?.Object.Destroy();
        rings.OrNull()?.Object.Destroy();
    }

    void Look()
    {
        var (start, view, rest) = (source.Position, Eye.View * Eye.Projection, Math.Max(0, round.Count - LooksPerFrame));
        foreach (var wo in CollectionsMarshal.AsSpan(round)[rest..])
            if (wo.SceneObject != null && source.CouldTake(wo) && source.SocketOf(wo) is var socket
                && Vector3.DistanceSquared(socket, start) is < MaxDistance * MaxDistance and var distance && IsInSight(socket, view))
                near.Add((distance, wo));
        round.RemoveRange(rest, round.Count - rest);
        if (rest > 0)
            return;
        near.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        ends.Clear();
        for (int i = 0; i < Math.Min(near.Count, MaxChecked) && ends.Count < MaxEnds; i++)
            if (Registry.Contains(near[i].Wo.Id) && selection.CanBeSelected(near[i].Wo) && source.Fit(near[i].Wo) == LinkFit.Fits)
                ends.Add((near[i].Wo.Id, source.SocketOf(near[i].Wo)));
        near.Clear();
    }

    static bool IsInSight(Vector3 place, in Matrix4x4 view)
    {
        var clip = Vector4.Transform(new Vector4(place, 1), view);
        return clip.W > 0 && MathF.Abs(clip.X) < clip.W && MathF.Abs(clip.Y) < clip.W;
    }

    QBWorldObjectClient? FindNext()
    {
        var (pointer, nearest, found) = (Input.PointerPosition, Screen.Height * SpringShare, -1);
        foreach (var (id, socket) in ends)
        {
            var pixel = Eye.WorldToScreen(socket);
            float distance = Vector2.Distance(new(pixel.X, pixel.Y), pointer);
            if (pixel.Z > 0 && distance < nearest)
                (nearest, found) = (distance, id);
        }
        return Registry.GetWorldObjectClient(found);
    }

    /// <summary>Connectors belong to whole objects, so pointing at a part finds the object around it.</summary>
    QBWorldObjectClient? FindPointed()
    {
        if (!EditModeObjectPicker.Pick(out var hit, source.Owner.WorldIDsRecursive())
            || Registry.GetWorldObjectClient(hit.WoId) is not { } pointed || pointed is QBCubeModelTerrain)
            return null;
        for (var wo = pointed; wo is { GroupId: not -1 }; wo = wo.Group)
        {
            var fit = source.Fit(wo);
            if (fit == LinkFit.Fits)
                return wo;
            if (fit == LinkFit.None)
                continue;
            Refused = (wo, fit);
            return null;
        }
        Refused = (pointed, LinkFit.None);
        return null;
    }

    void Show(QBWorldObjectClient? chosen)
    {
        glows.Clear();
        rings.Clear();
        var color = source.Connector switch
        {
            SelectedConnector.Output => LineDrawManager.FromInput,
            SelectedConnector.Input => LineDrawManager.FromOutput,
            _ => LineDrawManager.FromObject,
        };
        float breath = 1 - Breath * (1 - MathF.Cos(Time.Now / BreathSeconds * MathF.PI)) / 2;
        foreach (var (id, socket) in ends)
            if (id != chosen?.Id && Registry.Contains(id))
                Add(socket, breath);
        if (chosen is not null)
            Add(source.SocketOf(chosen), ChosenSize);

        void Add(Vector3 socket, float factor)
        {
            float size = factor * MathF.Max(Size, Vector3.Distance(socket, Eye.Transform.Position) * MinSize);
            glows.Add(socket, size * GlowSize, color);
            rings.Add(socket, size, Color.White);
        }
    }
}
