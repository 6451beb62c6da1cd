using System.Runtime.InteropServices;
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// What can take the wire that a builder pulls. The nearest shine, also behind walls, and the wire springs to the one that is next to the
/// pointer.
/// </summary>
sealed class WireEnds(Plug plug, SelectionController selection)
{
    /// <summary>So many shine, out of so many that are asked: to find circles takes time.</summary>
    const int Most = 40, MostAsked = 150;

    const float Farthest = 60, SecondsBetweenLooks = 0.5f;

    /// <summary>Large worlds have twenty thousand things.</summary>
    const int LooksPerFrame = 2000;

    /// <summary>Of the screen's height.</summary>
    const float SpringShare = 0.045f;

    /// <summary>In metres, and as a share of the distance at least.</summary>
    const float Size = 1.1f, LeastSize = 0.06f, GlowSize = 1.25f, ChosenSize = 1.5f;

    const float BreathSeconds = 0.7f, Breath = 0.15f;

    readonly Marks glows = Marks.Create("soft", Marks.Lowest), rings = Marks.Create("ring", Marks.Highest);

    /// <summary>All that there is, from the last that was looked at down to the first.</summary>
    readonly List<QBWorldObjectClient> round = [];
    readonly List<(float Distance, QBWorldObjectClient Wo)> near = [];
    readonly List<(int Id, Vector3 Socket)> ends = [];
    float nextLook;

    /// <summary>What is under the pointer and can't take it, and why.</summary>
    internal (QBWorldObjectClient Wo, LinkFit Reason)? Refused { get; private set; }

    static QBWorldObjectClientManagerNetwork Registry => QBGameControllerBase.WOCM;

    static Camera Eye => MainCameraManager.Instance.MainCamera;

    /// <summary>Once a frame.</summary>
    /// <returns>To what the wire springs; null while it hangs on the pointer.</returns>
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
        glows.OrNone()?.Object.Destroy();
        rings.OrNone()?.Object.Destroy();
    }

    void Look()
    {
        var (start, view, rest) = (plug.Position, Eye.View * Eye.Projection, Math.Max(0, round.Count - LooksPerFrame));
        foreach (var wo in CollectionsMarshal.AsSpan(round)[rest..])
            if (plug.CouldTake(wo) && wo.SceneObject != null && wo.Transform.Position is var place
                && Vector3.DistanceSquared(place, start) is < Farthest * Farthest and var distance && IsInSight(place, view))
                near.Add((distance, wo));
        round.RemoveRange(rest, round.Count - rest);
        if (rest > 0)
            return;
        near.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        ends.Clear();
        for (int i = 0; i < Math.Min(near.Count, MostAsked) && ends.Count < Most; i++)
            if (Registry.Contains(near[i].Wo.Id) && selection.CanBeSelected(near[i].Wo) && plug.Fit(near[i].Wo) == LinkFit.Fits)
                ends.Add((near[i].Wo.Id, plug.SocketOf(near[i].Wo)));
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

    /// <summary>Whole things have their connectors, whichever of their parts is pointed at.</summary>
    QBWorldObjectClient? FindPointed()
    {
        if (!EditModeObjectPicker.Pick(out var hit, plug.Owner.WorldIDsRecursive())
            || Registry.GetWorldObjectClient(hit.WoId) is not { } pointed || pointed is QBCubeModelTerrain)
            return null;
        for (var wo = pointed; wo is { GroupId: not -1 }; wo = wo.Group)
        {
            var fit = plug.Fit(wo);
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
        var color = plug.Connector switch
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
            Add(plug.SocketOf(chosen), ChosenSize);

        void Add(Vector3 socket, float factor)
        {
            float size = factor * MathF.Max(Size, Vector3.Distance(socket, Eye.Transform.Position) * LeastSize);
            glows.Add(socket, size * GlowSize, color);
            rings.Add(socket, size, Color.White);
        }
    }
}
