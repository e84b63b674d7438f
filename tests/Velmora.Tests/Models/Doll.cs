/*
 * Builds a small test figure out of seven boxes on five bones, and a motion that lifts its right
 * arm. Make lists the bones first and then calls AddBox for each body part, which hangs the whole
 * box on one bone by its number in that list. MakeWave finds bones by name instead, so its names
 * have to match those in Make.
 */
using System.Numerics;

namespace Velmora.Tests.Models;

/// <summary>A jointed figure of coloured boxes that waves with its right arm.</summary>
internal static class Doll
{
    public static readonly Vector4 HandColor = new(0.9f, 0.75f, 0.2f, 1);

    /// <summary>
    /// The place of "hand" in the bone list of Make, counted from 0; a change in the order there
    /// must be followed here.
    /// </summary>
    public const int Hand = 4;

    private static readonly Vector4 Cloth = new(0.25f, 0.45f, 0.75f, 1);
    private static readonly Vector4 Skin = new(0.95f, 0.7f, 0.55f, 1);

    public static PmxWriter Make()
    {
        // Bones stand at places in the figure's space, not relative to their parents: the elbow at
        // -1.8 is one unit from the shoulder at -0.8. Seven boxes of 24 corners give 168 vertices.
        var file = new PmxWriter
        {
            Name = "doll",
            IndexWidth = 2,
            Bones =
            {
                new("hip", new Vector3(0, 2, 0)),
                new("neck", new Vector3(0, 4, 0), Parent: 0),
                new("shoulder", new Vector3(-0.8f, 3.7f, 0), Parent: 0),
                new("elbow", new Vector3(-1.8f, 3.7f, 0), Parent: 2),
                new("hand", new Vector3(-2.8f, 3.7f, 0), Parent: 3),
            },
        };
        AddBox(file, 0, "coat", Cloth, new Vector3(0, 3, 0), new Vector3(1.4f, 2, 0.8f));
        AddBox(file, 1, "head", Skin, new Vector3(0, 4.7f, 0), new Vector3(1, 1.1f, 1));
        AddBox(file, 2, "sleeve", Cloth, new Vector3(-1.3f, 3.7f, 0), new Vector3(1, 0.45f, 0.45f));
        AddBox(file, 3, "arm", Skin, new Vector3(-2.3f, 3.7f, 0), new Vector3(1, 0.35f, 0.35f));
        AddBox(file, Hand, "glove", HandColor, new Vector3(-3, 3.7f, 0), new Vector3(0.6f, 0.6f, 0.6f));
        AddBox(file, 0, "left leg", Skin, new Vector3(0.35f, 1, 0), new Vector3(0.5f, 2, 0.5f));
        AddBox(file, 0, "right leg", Skin, new Vector3(-0.35f, 1, 0), new Vector3(0.5f, 2, 0.5f));
        return file;
    }

    /// <summary>The arm goes from aside to above within a second.</summary>
    public static MotionWriter MakeWave() => new()
    {
        Bones =
        {
            ("shoulder", 0, default, Turn(0)),
            ("shoulder", 30, default, Turn(-60)),
            ("elbow", 0, default, Turn(20)),
            ("elbow", 30, default, Turn(-50)),
            ("neck", 0, default, Quaternion.Identity),
            ("neck", 30, default, Quaternion.CreateFromAxisAngle(Vector3.UnitY, 0.6f)),
        },
    };

    /// <summary>
    /// The right arm points along -X, so negative angles lift it: -60 takes (-1, 0) to about (-0.5,
    /// 0.87).
    /// </summary>
    private static Quaternion Turn(float degrees) =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(degrees));

    private static void AddBox(PmxWriter file, int bone, string name, Vector4 color, Vector3 center, Vector3 size)
    {
        Vector3[] sides = [Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitY, -Vector3.UnitZ];
        foreach (Vector3 side in sides)
        {
            // This must not be parallel to the side, or the cross product below would be zero and
            // the side would collapse.
            Vector3 across = side.Y == 0 ? Vector3.UnitY : Vector3.UnitX;
            Vector3 up = Vector3.Cross(across, side);
            // Corners are not shared between sides, since each needs the normal of its own side;
            // face numbers count on from here.
            int first = file.Vertices.Count;
            foreach (Vector3 corner in (Vector3[])[side - across - up, side - across + up, side + across + up, side + across - up])
                file.Vertices.Add(new(center + (corner * size / 2), 0, [bone]) { Normal = side });

            // Both triangles run so that the cross product of their edges points outwards, along
            // the side.
            file.Faces.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }

        // Six sides with six face numbers each make 36, the run of the face list that this
        // material colours.
        file.Materials.Add(new(name, color, sides.Length * 6));
    }
}
