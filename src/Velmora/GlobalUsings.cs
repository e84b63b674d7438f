// What a unit of the interface is opened with, and what it answers with: values of any type by name.
global using UIParameters = System.Collections.Generic.Dictionary<string, object?>;
