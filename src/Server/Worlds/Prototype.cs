using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// A cube model that objects can show. Its cubes are stored as rows, in the form in which they are sent and saved. They are only split into
/// cells when one of them changes. Cubes aren't objects of their own: there would be millions, and the whole server would pause during each
/// garbage collection.
/// </summary>
public sealed class Prototype
{
    static readonly IntVector[] neighbors = [new(0, 1, 0), new(0, -1, 0), new(0, 0, -1), new(0, 0, 1), new(-1, 0, 0), new(1, 0, 0)];

    byte[]? rows;
    Dictionary<IntVector, CubeCell>? cells;
    (Vector3 Low, Vector3 High)? bounds;

    /// <param name="rows">The cubes, as written by <see cref="CubeDataPacker.WriteRows"/>.</param>
    /// <exception cref="EndOfStreamException">The rows are cut off.</exception>
    public Prototype(int id, float scale, int author, byte[] rows)
    {
        (Id, Scale, Author, this.rows) = (id, scale, author, rows);
        foreach (var row in new CubeRowReader(rows))
            CubeCount += row.Length;
    }

    public Prototype(int id, float scale, int author, IEnumerable<KeyValuePair<IntVector, CubeCell>> cubes)
    {
        (Id, Scale, Author) = (id, scale, author);
        cells = new(cubes.Where(cube => !cube.Value.IsEmpty), RandomizedCellComparer.Comparer);
        CubeCount = cells.Count;
    }

    public int Id { get; }

    /// <summary>The size of each cube.</summary>
    public float Scale { get; }

    /// <summary>The id of the profile that created it.</summary>
    public int Author { get; }

    /// <summary>The number of objects that show it.</summary>
    public int InstanceCount { get; set; }

    public int CubeCount { get; private set; }

    /// <summary>The cubes, as written by <see cref="CubeDataPacker.WriteRows"/>.</summary>
    public byte[] Rows => rows ??= WriteRows(cells!);

    public bool HasMaterial(Predicate<int> condition)
    {
        foreach (var row in new CubeRowReader(Rows))
            for (var face = Face.Top; face <= Face.Right; face++)
                if (condition(row.Cube[face]))
                    return true;
        return false;
    }

    /// <summary>The box around all cubes, in cells.</summary>
    public (Vector3 Low, Vector3 High) Bounds => bounds ??= FindBounds();

    Dictionary<IntVector, CubeCell> Cells => cells ??= ReadRows(Rows, CubeCount);

    /// <summary>The content of a cell; an empty cube if there is none.</summary>
    public CubeCell this[IntVector cell] => Cells.GetValueOrDefault(cell);

    public void Change(IEnumerable<CubeDelta> deltas)
    {
        foreach (var delta in deltas)
            if (delta.HasCube)
                Cells[delta.Position] = delta.Cube;
            else
                Cells.Remove(delta.Position);
        CubeCount = Cells.Count;
        (rows, bounds) = (null, null);
    }

    /// <summary>A copy with another id.</summary>
    public Prototype Copy(int id, int? author = null) => new(id, Scale, author ?? Author, Rows);

    /// <summary>The fraction of its visible cubes that another model has too, from 0 to 1.</summary>
    public float LikenessTo(Prototype other)
    {
        var seen = Cells.Where(cube => neighbors.Any(side => !Cells.ContainsKey(cube.Key + side))).ToArray();
        return seen.Length == 0
            ? 0
            : (float)seen.Count(own => other.Cells.TryGetValue(own.Key, out var twin) && twin.Corners == own.Value.Corners) / seen.Length;
    }

    (Vector3, Vector3) FindBounds()
    {
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var row in new CubeRowReader(Rows))
        {
            var start = new Vector3(row.Start.X, row.Start.Y, row.Start.Z);
            (low, high) = (Vector3.Min(low, start - new Vector3(0.5f)),
                Vector3.Max(high, start + new Vector3(row.Length - 0.5f, 0.5f, 0.5f)));
        }
        return (low, high);
    }

    static Dictionary<IntVector, CubeCell> ReadRows(byte[] rows, int count)
    {
        var cells = new Dictionary<IntVector, CubeCell>(count, RandomizedCellComparer.Comparer);
        foreach (var row in new CubeRowReader(rows))
            for (int i = 0; i < row.Length; i++)
                cells[row.Start + new IntVector(i, 0, 0)] = row.Cube;
        return cells;
    }

    static byte[] WriteRows(Dictionary<IntVector, CubeCell> cells)
    {
        var stream = new BytePacker();
        stream.Write(0);
        int rows = 0;
        foreach (var (start, cube) in cells)
        {
            // A cube belongs to the row that starts on its left. Rows don't continue at the opposite edge of the world.
            if (start.X > short.MinValue && Holds(start.X - 1))
                continue;
            int length = 1;
            while (start.X + length <= short.MaxValue && Holds(start.X + length))
                length++;
            for (int done = 0; done < length; done += CubeDataPacker.RowMaxLength, rows++)
                CubeDataPacker.WriteRow(stream,
                    new(start + new IntVector(done, 0, 0), Math.Min(CubeDataPacker.RowMaxLength, length - done), cube));

            bool Holds(int x) => cells.TryGetValue(new(x, start.Y, start.Z), out var other) && other == cube;
        }
        stream.Position = 0;
        stream.Write(rows);
        return stream.ToArray();
    }
}
