using Velmora.LocalServer.Stories;

namespace Velmora.LocalServer.State;

/// <summary>
/// Under which number each story's places and purchases are kept. It stays the story's own for good, whatever becomes of the files:
/// another story that names it too, in a copied data file, would show its readers places in the wrong story.
/// </summary>
internal sealed class StoryNumbers(Database database)
{
    /// <summary>The number of a story. The one that it wishes for counts only when the story is new here, and nobody has it.</summary>
    /// <param name="package">The story's package name.</param>
    /// <param name="wish">What its data file says; 0 for nothing.</param>
    public int Give(string package, int wish)
    {
        if (database.Find($"select number from stories where package = {package}", row => row.Int("number")) is > 0 and var known)
            return known;

        int number = wish > 0 && FindOwner(wish) is null ? wish : Story.NumberOf(package);
        while (FindOwner(number) is not null)
            number--;

        database.Run($"insert into stories (number, package) values ({number}, {package})");
        return number;
    }

    public string? FindOwner(int number) => database.Find($"select package from stories where number = {number}", row => row.Text("package"));
}
